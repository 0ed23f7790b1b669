import { type RefObject, useId, useState } from 'react'

/**
 * Opens and closes the transcript. `findComposer` returns the assistant's text field. Focus it if the button that
 * opened the transcript has disappeared.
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
