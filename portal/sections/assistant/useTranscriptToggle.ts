import { type RefObject, useEffect, useId, useRef, useState } from 'react'

/** Whether the transcript is open. The focus comes back from it to where it was, or else to the composer in `dock`. */
export function useTranscriptToggle(hasConversation: boolean, dock: RefObject<HTMLElement | null>) {
  const panelId = useId()
  const [open, setOpen] = useState(false)
  const opener = useRef<Element>(null)
  if (open && !hasConversation) setOpen(false)

  useEffect(() => {
    if (!open) return
    return () => {
      requestAnimationFrame(() => {
        const { current } = opener
        const back =
          current instanceof HTMLElement && current.isConnected ? current : dock.current?.querySelector('textarea')
        back?.focus({ preventScroll: true })
      })
    }
  }, [open, dock])

  function toggle() {
    if (!open) opener.current = document.activeElement
    setOpen(!open)
  }
  return { open, panelId, toggle, close: () => setOpen(false) }
}

export type TranscriptToggle = ReturnType<typeof useTranscriptToggle>
