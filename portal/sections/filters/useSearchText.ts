import { useEffect, useState } from 'react'
import type { FilterEditor } from './barRules.ts'

const PAUSE_MS = 240

/** The text of the search box. It becomes the filter when the user stops typing for a moment. */
export function useSearchText({ values, setValues }: FilterEditor) {
  const { buscar = '' } = values
  const [text, setText] = useState(buscar)
  const [sent, setSent] = useState(buscar)
  const [lastFilter, setLastFilter] = useState(buscar)
  if (lastFilter !== buscar) {
    setLastFilter(buscar)
    // If this hook has just set the filter itself, keep the text in the search box. The user may have typed the next
    // letter already.
    if (buscar !== sent) {
      setText(buscar)
      setSent(buscar)
    }
  }

  useEffect(() => {
    if (text.trim() === buscar) return
    const pause = setTimeout(() => {
      setSent(text.trim())
      setValues({ ...values, buscar: text.trim() })
    }, PAUSE_MS)
    return () => clearTimeout(pause)
  }, [text, buscar, values, setValues])

  function changeText(typed: string) {
    setText(typed)
    if (typed || !buscar) return
    setSent('')
    setValues({ ...values, buscar: undefined })
  }
  return { text, changeText }
}
