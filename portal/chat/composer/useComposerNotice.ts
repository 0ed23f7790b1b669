import { useState } from 'react'
import { useExpiry } from '#base/useExpiry.ts'

const SHOWN_MS = 6000

/**
 * The notice under the text area. It disappears after some seconds, unless it is `lasting`. Use `lasting` if a message
 * was not sent, so that the user notices it in any case.
 */
export function useComposerNotice() {
  const [notice, setNotice] = useState<{ text: string; lasting?: boolean }>()
  useExpiry(notice, notice?.lasting ? Number.POSITIVE_INFINITY : SHOWN_MS, setNotice)
  return { text: '', ...notice, show: (text: string, lasting?: boolean) => setNotice({ text, lasting }) }
}
