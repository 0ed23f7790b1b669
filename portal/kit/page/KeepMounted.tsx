import { Activity, type ReactNode, useState } from 'react'

/**
 * Mounts its children when they first become visible. When hidden again they keep typed text, while their queries and
 * effects are paused.
 */
export function KeepMounted({ visible, children }: { visible: boolean; children: ReactNode }) {
  const [wasVisible, setWasVisible] = useState(visible)
  if (visible && !wasVisible) setWasVisible(true)
  return wasVisible && <Activity mode={visible ? 'visible' : 'hidden'}>{children}</Activity>
}
