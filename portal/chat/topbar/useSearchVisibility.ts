import { useEffect, useState } from 'react'

/** Whether the conversation's search is open. Ctrl+F opens it instead of the browser's search. */
export function useSearchVisibility(conversationId: string | undefined) {
  const [open, setOpen] = useState(false)
  useEffect(() => {
    if (!conversationId) return
    function onKeyDown(event: KeyboardEvent) {
      if (event.key === 'Escape') setOpen(false)
      if (!(event.ctrlKey || event.metaKey) || event.altKey || !/^f$/i.test(event.key)) return
      event.preventDefault()
      setOpen(true)
      document.querySelector<HTMLInputElement>('search[data-conversation] input')?.select()
    }
    addEventListener('keydown', onKeyDown)
    return () => {
      removeEventListener('keydown', onKeyDown)
      setOpen(false)
    }
  }, [conversationId])
  return [open, setOpen] as const
}
