import { lazy, useState } from 'react'
import { OnDemandPanel } from './OnDemandPanel.tsx'

export type NovedadesPanelProps = {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Whether there are release notes that the user has not read. */
  nuevas?: boolean
  /** Called each time the panel closes. */
  onVistas?: () => void
}

const loadPanel = () => import('#release-notes/NovedadesPanel.tsx')
const NovedadesPanel = lazy(loadPanel)

/** Loads the panel when a click becomes likely. If that fails, the error is shown only when the panel is opened. */
export const preloadNovedadesPanel = () => void loadPanel().catch(() => {})

/**
 * Loads the panel when it is first opened. The panel stays mounted after that, because it must notice when it is
 * closed.
 */
export function LazyNovedadesPanel(props: NovedadesPanelProps) {
  const [wanted, setWanted] = useState(false)
  if (props.open && !wanted) setWanted(true)
  if (!wanted) return null
  return (
    <OnDemandPanel open={props.open} onClose={() => props.onOpenChange(false)}>
      <NovedadesPanel {...props} />
    </OnDemandPanel>
  )
}
