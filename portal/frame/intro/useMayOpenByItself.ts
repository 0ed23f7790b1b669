import { useEffect, useState } from 'react'
import { isTypingText } from '#base/typing.ts'

/**
 * Whether the dialog of this `id`, for which nobody has asked, may open: once its code is there, and never over somebody
 * who is writing. Whoever is, is left alone until the next `occasion`.
 */
export function useMayOpenByItself(dialog: { preload(): Promise<void> }, id: string | undefined, occasion?: unknown) {
  const [opened, setOpened] = useState<string>()
  useEffect(() => {
    if (id && id !== opened) void dialog.preload().then(() => isTypingText() || setOpened(id))
  }, [id, occasion])
  return Boolean(id) && id === opened
}
