import { useState } from 'react'
import { useExpiry } from '#base/useExpiry.ts'

function toBlob(text: string | Promise<string>, type: string): Promise<Blob> {
  const blob = Promise.resolve(text).then((fetched) => new Blob([fetched], { type }))
  // If the clipboard rejects the item early, nothing else handles this promise. Catch its error, or the browser reports
  // it as unhandled.
  blob.catch(() => {})
  return blob
}

/**
 * Copies a text to the clipboard and resolves to whether it worked. If the text must be fetched first, pass its promise
 * during the click, because Safari forbids copying later. Rejects only if this promise does. Mail programs paste `html`
 * in place of `text`.
 */
export async function copyText(text: string | Promise<string>, html?: Promise<string>): Promise<boolean> {
  try {
    if (typeof text === 'string' && !html) await navigator.clipboard.writeText(text)
    else {
      const item = { 'text/plain': toBlob(text, 'text/plain'), ...(html && { 'text/html': toBlob(html, 'text/html') }) }
      await navigator.clipboard.write([new ClipboardItem(item)])
    }
    return true
  } catch {
    if (html) return copyText(text)
    await text
    return false
  }
}

const FAILURE_SHOWN_MS = 4000

/**
 * After each attempt, `copied` or `failed` is true for a short time. If the text must be fetched first, pass its
 * promise to `copy`.
 */
export function useCopy(shownMs = 1600) {
  const [outcome, setOutcome] = useState<{ worked: boolean }>()

  useExpiry(outcome, outcome?.worked ? shownMs : FAILURE_SHOWN_MS, setOutcome)

  async function copy(...content: Parameters<typeof copyText>): Promise<boolean> {
    const worked = await copyText(...content).catch(() => false)
    setOutcome({ worked })
    return worked
  }

  return { copy, copied: outcome?.worked === true, failed: outcome?.worked === false }
}
