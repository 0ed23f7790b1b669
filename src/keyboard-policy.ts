import type { Event, Input, WebContents } from 'electron'

export function isReloadShortcut({ key, code, control, meta }: Pick<Input, 'key' | 'code' | 'control' | 'meta'>) {
  const [character, physicalKey] = [key.toLowerCase(), code.toLowerCase()]
  return (
    character === 'f5' || physicalKey === 'f5' || ((control || meta) && (character === 'r' || physicalKey === 'keyr'))
  )
}

/**
 * Blocks the keys that reload a page, which would discard a half-filled form. Returns a function that unblocks them.
 */
export function installReloadGuard(contents: WebContents) {
  function guard(event: Event, input: Input) {
    if (isReloadShortcut(input)) event.preventDefault()
  }
  contents.on('before-input-event', guard)
  return () => void contents.off('before-input-event', guard)
}
