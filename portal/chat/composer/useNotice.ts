import { useState } from 'react'
import { useExpiry } from '#base/useExpiry.ts'

const SHOWN_MS = 6000

/**
 * The message line under the text area. It disappears after some seconds, unless it is `lasting`: an unsent message
 * must be noticed even if the user is looking elsewhere.
 */
export function useNotice() {
  const [notice, setNotice] = useState<{ text: string; lasting?: boolean }>()
  useExpiry(notice, notice?.lasting ? Number.POSITIVE_INFINITY : SHOWN_MS, setNotice)
  return { text: '', ...notice, show: (text: string, lasting?: boolean) => setNotice({ text, lasting }) }
}
