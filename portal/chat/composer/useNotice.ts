import { useState } from 'react'
import { useExpiry } from '#base/useExpiry.ts'

const SHOWN_MS = 6000

/** One line under the text area. That a message was not sent is `lasting`: the user may be looking elsewhere. */
export function useNotice() {
  const [notice, setNotice] = useState<{ text: string; lasting?: boolean }>()
  useExpiry(notice, notice?.lasting ? Number.POSITIVE_INFINITY : SHOWN_MS, () => setNotice(undefined))
  return { text: '', ...notice, show: (text: string, lasting?: boolean) => setNotice({ text, lasting }) }
}
