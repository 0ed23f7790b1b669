import { useEffect, useState } from 'react'

/** Answers whether the text is on the clipboard now. */
export async function copyText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return false
  }
}

const FAILURE_SHOWN_MS = 4000

/** `copied` comes only after the copy; it and `failed` go away by themselves. The text may still have to be fetched. */
export function useCopy(shownMs = 1600) {
  const [outcome, setOutcome] = useState<{ worked: boolean }>()

  useEffect(() => {
    if (!outcome || (outcome.worked && shownMs === Number.POSITIVE_INFINITY)) return
    const timer = setTimeout(() => setOutcome(undefined), outcome.worked ? shownMs : FAILURE_SHOWN_MS)
    return () => clearTimeout(timer)
  }, [outcome, shownMs])

  async function copy(text: string | Promise<string>): Promise<boolean> {
    const worked = await Promise.resolve(text).then(copyText, () => false)
    setOutcome({ worked })
    return worked
  }

  return { copy, copied: outcome?.worked === true, failed: outcome?.worked === false }
}
