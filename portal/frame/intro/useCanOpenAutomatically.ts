import { useEffect, useState } from 'react'
import { isTypingText } from '#base/typing.ts'

/**
 * Returns whether a dialog that the user has not asked for may open: once its code is loaded, and only if the user is
 * not typing. Otherwise it tries again when `retryKey` changes.
 */
export function useCanOpenAutomatically(
  dialog: { preload(): Promise<void> },
  id: string | undefined,
  retryKey?: unknown,
) {
  const [opened, setOpened] = useState<string>()
  useEffect(() => {
    if (id && id !== opened) void dialog.preload().then(() => isTypingText() || setOpened(id))
  }, [id, retryKey])
  return Boolean(id) && id === opened
}
