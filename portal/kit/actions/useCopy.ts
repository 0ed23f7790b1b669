import { useState } from 'react'
import { useExpiry } from '#base/useExpiry.ts'

/**
 * Copies a text to the clipboard and resolves to whether it worked. For a text that must be fetched first, pass its
 * promise directly in the click: Safari does not allow copying after a request. Rejects only if that promise does.
 */
export async function copyText(text: string | Promise<string>): Promise<boolean> {
  try {
    if (typeof text === 'string') await navigator.clipboard.writeText(text)
    else {
      const blob = text.then((fetched) => new Blob([fetched], { type: 'text/plain' }))
      // If the clipboard rejects the item, nobody else handles an error of this promise.
      blob.catch(() => {})
      await navigator.clipboard.write([new ClipboardItem({ 'text/plain': blob })])
    }
    return true
  } catch {
    await text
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
    const worked = await copyText(text).catch(() => false)
    setOutcome({ worked })
    return worked
  }

  return { copy, copied: outcome?.worked === true, failed: outcome?.worked === false }
}
