import { useEffect, useState } from 'react'
import { isTypingText } from '#base/typing.ts'

/**
 * Returns whether a dialog may open without a request from the user: its code must be loaded, and the user must not be
 * typing. If the dialog may not open yet, this is checked again whenever `retryKey` changes.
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
