import { useState } from 'react'
import { markWelcomeSeen, welcomeSeen } from '#core/welcomeFlag.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { AnnouncementsHost } from './AnnouncementsHost.tsx'

const WelcomeTour = lazyComponent(() => import('./WelcomeTour.tsx'), 'WelcomeTour')

/** The welcome tour, once, and only after it the announcements. What does not arrive waits for the next start. */
export function Introductions({ userKey }: { userKey: string }) {
  const [welcomed, setWelcomed] = useState(() => welcomeSeen(userKey))

  function finishTour() {
    markWelcomeSeen(userKey)
    setWelcomed(true)
  }

  return (
    <ErrorBoundary fallback={() => null}>
      {welcomed ? <AnnouncementsHost userKey={userKey} /> : <WelcomeTour onDone={finishTour} />}
    </ErrorBoundary>
  )
}
