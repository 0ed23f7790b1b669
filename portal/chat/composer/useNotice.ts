import { useEffect, useState } from 'react'

const SHOWN_MS = 6000

/** One line under the text area. That a message was not sent is `lasting`: the user may be looking elsewhere. */
export function useNotice() {
  const [notice, setNotice] = useState<{ text: string; lasting?: boolean }>({ text: '' })
  useEffect(() => {
    if (!notice.text || notice.lasting) return
    const timer = setTimeout(() => setNotice({ text: '' }), SHOWN_MS)
    return () => clearTimeout(timer)
  }, [notice])
  return { ...notice, say: (text: string, lasting?: boolean) => setNotice({ text, lasting }) }
}
