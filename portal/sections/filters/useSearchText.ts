import { useEffect, useState } from 'react'
import type { FilterEditor } from './barRules.ts'

const PAUSE_MS = 240

/** The search box's own text, which becomes the filter when the typing pauses. */
export function useSearchText({ values, setValues }: FilterEditor) {
  const { buscar = '' } = values
  const [text, setText] = useState(buscar)
  const [followed, setFollowed] = useState(buscar)
  if (followed !== buscar) {
    setFollowed(buscar)
    // The blank after a word that was just stored must stay: the next word is coming.
    if (text.trim() !== buscar) setText(buscar)
  }

  useEffect(() => {
    if (text.trim() === buscar) return
    const pause = setTimeout(() => setValues({ ...values, buscar: text.trim() }), PAUSE_MS)
    return () => clearTimeout(pause)
  }, [text, buscar, values, setValues])

  function type(typed: string) {
    setText(typed)
    if (!typed && buscar) setValues({ ...values, buscar: undefined })
  }
  return { text, type }
}
