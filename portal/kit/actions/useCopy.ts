import { useState } from 'react'
import { useExpiry } from '#base/useExpiry.ts'

/** Copies a text to the clipboard and resolves to whether it worked. */
export async function copyText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return false
  }
}

const FAILURE_SHOWN_MS = 4000

/**
 * `copied` or `failed` is true for a short time after each attempt. `copy` also accepts a promise, for a text that is
 * still being fetched.
 */
export function useCopy(shownMs = 1600) {
  const [outcome, setOutcome] = useState<{ worked: boolean }>()

  useExpiry(outcome, outcome?.worked ? shownMs : FAILURE_SHOWN_MS, setOutcome)

  async function copy(text: string | Promise<string>): Promise<boolean> {
    const worked = await Promise.resolve(text).then(copyText, () => false)
    setOutcome({ worked })
    return worked
  }

  return { copy, copied: outcome?.worked === true, failed: outcome?.worked === false }
}
