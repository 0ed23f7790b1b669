import { Activity, type ReactNode, useState } from 'react'

/** Made when it is first shown. Hidden again it keeps what was typed into it, while its queries and effects rest. */
export function Kept({ shown, children }: { shown: boolean; children: ReactNode }) {
  const [made, setMade] = useState(shown)
  if (shown && !made) setMade(true)
  return made && <Activity mode={shown ? 'visible' : 'hidden'}>{children}</Activity>
}
