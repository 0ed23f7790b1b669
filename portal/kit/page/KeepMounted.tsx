import { Activity, type ReactNode, useState } from 'react'

/** Made when it is first shown. Hidden again it keeps what was typed into it, while its queries and effects rest. */
export function KeepMounted({ visible, children }: { visible: boolean; children: ReactNode }) {
  const [made, setMade] = useState(visible)
  if (visible && !made) setMade(true)
  return made && <Activity mode={visible ? 'visible' : 'hidden'}>{children}</Activity>
}
