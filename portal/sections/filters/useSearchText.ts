import { useEffect, useState } from 'react'
import type { FilterEditor } from './barRules.ts'

const PAUSE_MS = 240

/** The search box's own text, which becomes the filter when the typing pauses. */
export function useSearchText({ values, setValues }: FilterEditor) {
  const { buscar = '' } = values
  const [text, setText] = useState(buscar)
  const [sent, setSent] = useState(buscar)
  const [followed, setFollowed] = useState(buscar)
  if (followed !== buscar) {
    setFollowed(buscar)
    // The box's own words come back when the next letter may already stand behind them: it must stay.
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

  function type(typed: string) {
    setText(typed)
    if (typed || !buscar) return
    setSent('')
    setValues({ ...values, buscar: undefined })
  }
  return { text, type }
}
