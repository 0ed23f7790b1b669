import { useState } from 'react'
import { markWelcomeSeen, welcomeSeen } from '#core/welcomeFlag.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { AnnouncementsHost } from './AnnouncementsHost.tsx'
import { useCanOpenAutomatically } from './useCanOpenAutomatically.ts'

const WelcomeTour = lazyComponent(() => import('./WelcomeTour.tsx'), 'WelcomeTour')

/**
 * Shows the welcome tour once, and after it the announcements. If their code cannot be loaded, or the user is typing,
 * they are shown at the next start.
 */
export function Introductions({ userKey }: { userKey: string }) {
  const [welcomed, setWelcomed] = useState(() => welcomeSeen(userKey))
  const mayOpen = useCanOpenAutomatically(WelcomeTour, welcomed ? undefined : userKey)

  function finishTour() {
    markWelcomeSeen(userKey)
    setWelcomed(true)
  }

  return (
    <ErrorBoundary fallback={() => null}>
      {welcomed ? <AnnouncementsHost userKey={userKey} /> : mayOpen && <WelcomeTour onDone={finishTour} />}
    </ErrorBoundary>
  )
}
