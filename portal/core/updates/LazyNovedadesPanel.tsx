import { lazy, useState } from 'react'
import { OnDemandPanel } from './OnDemandPanel.tsx'

export type NovedadesPanelProps = {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The user has not read the notes yet. */
  nuevas?: boolean
  /** Called each time the panel closes. */
  onVistas?: () => void
}

const loadPanel = () => import('#release-notes/NovedadesPanel.tsx')
const NovedadesPanel = lazy(loadPanel)

/** For the moment at which a click becomes likely. A failure shows once the panel is really opened. */
export const preloadNovedadesPanel = () => void loadPanel().catch(() => {})

/** Stays mounted after its first opening, so that the panel sees itself being closed. */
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
