import { lazy, type ReactNode, useEffect, useState } from 'react'
import { type DesktopBridge, desktopBridge, type UpdateState } from '../desktopBridge.ts'
import { IntroSuppressed } from './introSuppressed.ts'
import { OnDemandPanel } from './OnDemandPanel.tsx'

const UpdateCard = lazy(async () => ({ default: (await import('./UpdateCard.tsx')).UpdateCard }))

function useUpdateState(updates: DesktopBridge['updates'] | undefined) {
  const [state, setState] = useState<UpdateState>()
  useEffect(() => {
    if (!updates) return
    // If the program has pushed a state since the request was sent, that state is newer than the response.
    updates.state().then(
      (initial) => setState((pushed) => pushed ?? initial),
      () => {},
    )
    return updates.subscribe(setState)
  }, [updates])
  return state
}

/** Whether the card is shown. Automatic checks and their errors have no `notice`, so they do not disturb the user. */
const isUpdateCardNeeded = ({ afterUpdate, phase, notice }: UpdateState) =>
  afterUpdate || Boolean(notice) || ['ready', 'downloading', 'installing'].includes(phase)

/** Wraps the whole portal. Inside the desktop program it adds the card that shows what the updater is doing. */
export function UpdatePanel({ children }: { children: ReactNode }) {
  const [updates] = useState(() => desktopBridge()?.updates)
  const state = useUpdateState(updates)
  const [failureSeen, setFailureSeen] = useState(false)
  return (
    <IntroSuppressed value={false}>
      {children}
      {updates && state && isUpdateCardNeeded(state) && (
        <OnDemandPanel open={!failureSeen} onClose={() => setFailureSeen(true)}>
          <UpdateCard state={state} updates={updates} />
        </OnDemandPanel>
      )}
    </IntroSuppressed>
  )
}
