import { useEffect, useEffectEvent } from 'react'
import { ignoreDoubleClick } from '#base/clicks.ts'

type Close = () => void

/** The functions that close the open modals. The last one closes the topmost modal. */
const modals: Close[] = []

/** Registers an open modal, so that the browser's back button closes the modal and does not leave the page. */
export function useRegisterOpenModal(open: boolean, onClose: Close) {
  const closeNow = useEffectEvent(onClose)
  useEffect(() => {
    if (!open) return
    // If the user has opened the modal with Enter and still holds the key, ignore its repeats. They would submit the
    // form or confirm the dialog before the user has read it.
    ignoreDoubleClick()
    const close = () => closeNow()
    modals.push(close)
    return () => {
      // If a double click on a button closes the modal, ignore the second click. It would hit the page behind the
      // modal.
      ignoreDoubleClick()
      modals.splice(modals.indexOf(close), 1)
    }
  }, [open])
}

export const getTopModalCloser = () => modals.at(-1)

/**
 * Whether the focus is in the shadow root of an element that is not focusable itself. The window of a browser extension
 * is such an element.
 */
const hasFocusInShadowRoot = (element: EventTarget | null) =>
  element instanceof HTMLElement && element.tabIndex < 0 && !element.hasAttribute('tabindex')

/**
 * Hides from open dialogs that the focus moves into the window of a browser extension. Otherwise a dialog would take
 * the focus back, and text typed for the extension would go into the dialog.
 */
function ignoreFocusInExtension(event: FocusEvent) {
  if (hasFocusInShadowRoot(event.type === 'focusin' ? event.target : event.relatedTarget)) event.stopPropagation()
}

for (const type of ['focusin', 'focusout'] as const)
  globalThis.document?.documentElement.addEventListener(type, ignoreFocusInExtension)
