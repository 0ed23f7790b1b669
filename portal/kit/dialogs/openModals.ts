import { useEffect, useRef } from 'react'

type Close = () => void

/** What lies over the page, the topmost last. */
const modals: Close[] = []

/** Lets the browser's way back close the modal, as Escape does, rather than leave the page under it. */
export function useOpenModal(open: boolean, onClose: Close) {
  const latest = useRef(onClose)
  useEffect(() => {
    latest.current = onClose
  })
  useEffect(() => {
    if (!open) return
    const close = () => latest.current()
    modals.push(close)
    return () => void modals.splice(modals.indexOf(close), 1)
  }, [open])
}

export const topModal = () => modals.at(-1)
