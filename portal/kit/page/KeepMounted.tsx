import { Activity, type ReactNode, useState } from 'react'

/** Made when it is first shown. Hidden again it keeps what was typed into it, while its queries and effects rest. */
export function KeepMounted({ visible, children }: { visible: boolean; children: ReactNode }) {
  const [wasVisible, setWasVisible] = useState(visible)
  if (visible && !wasVisible) setWasVisible(true)
  return wasVisible && <Activity mode={visible ? 'visible' : 'hidden'}>{children}</Activity>
}
