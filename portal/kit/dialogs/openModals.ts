import { useEffect, useEffectEvent } from 'react'
import { ignoreDoubleClick } from '#base/press.ts'

type Close = () => void

/** What lies over the page, the topmost last. */
const modals: Close[] = []

/** Lets the browser's way back close the modal, as Escape does, rather than leave the page under it. */
export function useOpenModal(open: boolean, onClose: Close) {
  const closeNow = useEffectEvent(onClose)
  useEffect(() => {
    if (!open) return
    // An Enter still held would submit a form, or answer a question, that nobody has read.
    ignoreDoubleClick()
    const close = () => closeNow()
    modals.push(close)
    return () => {
      // The second half of a double click on its button would press what lay under it.
      ignoreDoubleClick()
      modals.splice(modals.indexOf(close), 1)
    }
  }, [open])
}

export const topModal = () => modals.at(-1)

/** A box that has the focus and cannot take it hides the field that did, as an extension's window over the page does. */
const isUnfocusable = (box: EventTarget | null) =>
  box instanceof HTMLElement && box.tabIndex < 0 && !box.hasAttribute('tabindex')

/** The open dialog would take the keyboard back, and the letters meant for that window would replace what a field holds. */
function ignoreOutsideFocus(event: FocusEvent) {
  if (isUnfocusable(event.type === 'focusin' ? event.target : event.relatedTarget)) event.stopPropagation()
}

for (const type of ['focusin', 'focusout'] as const)
  globalThis.document?.documentElement.addEventListener(type, ignoreOutsideFocus)
