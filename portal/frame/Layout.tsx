import { Tooltip } from 'radix-ui'
import { useEffect, useState } from 'react'
import { useStore } from '#base/store.ts'
import { useApplyLastTheme } from '#core/theme/useApplyLastTheme.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { watchRecoveries } from '#kit/unsaved/recovery.ts'
import { sessionTexts } from '#locale/texts/session.ts'
import { useTexts } from '#locale/translate.ts'
import { AppShell } from './AppShell.tsx'
import { FrameSkeleton } from './session/FrameSkeleton.tsx'
import { SessionEndHandler } from './session/SessionEndHandler.tsx'
import { useSession } from './session/useSession.ts'
import { useViewportVariables } from './useViewportVariables.ts'

const GuestBanner = lazyComponent(() => import('./guest/GuestBanner.tsx'), 'GuestBanner')

function ServerUnreachable({ retry }: { retry(): void }) {
  const t = useTexts(sessionTexts)
  useApplyLastTheme()
  return <FailedState message={t('set.sin_servidor')} onRetry={retry} className="flex-1" />
}

function SessionGate() {
  const session = useSession()
  useViewportVariables()
  useEffect(watchRecoveries, [])
  // Keep the banner after a guest has created an account, because its dialog still shows the result.
  const [cameAsGuest, setCameAsGuest] = useState(false)
  if (session.state === 'open' && session.user.invitado && !cameAsGuest) setCameAsGuest(true)

  return (
    <div className="fixed inset-x-0 top-(--app-viewport-top,0px) flex h-(--app-viewport-height,100dvh) flex-col">
      {cameAsGuest && (
        <ErrorBoundary fallback={() => null}>
          <GuestBanner />
        </ErrorBoundary>
      )}
      {session.state === 'checking' && <FrameSkeleton />}
      {session.state === 'unreachable' && <ServerUnreachable retry={session.retry} />}
      {session.state === 'open' && (
        <AppShell key={session.user.userKey} user={session.user} showsIntroductions={!cameAsGuest} />
      )}
    </div>
  )
}

/** Surrounds every signed-in screen. Visitors without a session are sent to the sign-in page. */
export function Layout() {
  const sessionEnd = useStore(sessionEndStore)
  // The tooltip provider is not in `main.tsx`, because its code would enlarge the download of the sign-in page by a
  // tenth.
  return (
    <Tooltip.Provider>{sessionEnd ? <SessionEndHandler sessionEnd={sessionEnd} /> : <SessionGate />}</Tooltip.Provider>
  )
}
