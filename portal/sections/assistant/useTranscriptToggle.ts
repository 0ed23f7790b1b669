import { type RefObject, useId, useState } from 'react'

/**
 * Whether the transcript is open. When it closes, the button that opened it may be gone, but the composer in `dock` can
 * take the focus.
 */
export function useTranscriptToggle(hasConversation: boolean, dock: RefObject<HTMLElement | null>) {
  const panelId = useId()
  const [open, setOpen] = useState(false)
  if (open && !hasConversation) setOpen(false)
  return {
    open,
    panelId,
    toggle: () => setOpen(!open),
    close: () => setOpen(false),
    findComposer: () => dock.current?.querySelector('textarea'),
  }
}

export type TranscriptToggle = ReturnType<typeof useTranscriptToggle>
