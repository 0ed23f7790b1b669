import { type RefObject, useId, useState } from 'react'

/** Whether the transcript is open. Whatever opened it may be gone by its end; the composer in `dock` stays. */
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
