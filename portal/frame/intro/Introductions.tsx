import { useState } from 'react'
import { markWelcomeSeen, welcomeSeen } from '#core/welcomeFlag.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { AnnouncementsHost } from './AnnouncementsHost.tsx'
import { useMayOpenByItself } from './useMayOpenByItself.ts'

const WelcomeTour = lazyComponent(() => import('./WelcomeTour.tsx'), 'WelcomeTour')

/** The welcome tour, once, and only after it the announcements. What does not arrive, or finds somebody writing, waits for the next start. */
export function Introductions({ userKey }: { userKey: string }) {
  const [welcomed, setWelcomed] = useState(() => welcomeSeen(userKey))
  const mayOpen = useMayOpenByItself(WelcomeTour, welcomed ? undefined : userKey)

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
