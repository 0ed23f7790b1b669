import { useEffect, useEffectEvent } from 'react'
import { ignoreDoubleClick } from '#base/clicks.ts'

type Close = () => void

/** Functions that close the open modals, the topmost last. */
const modals: Close[] = []

/**
 * Registers an open modal, so that the browser's back button closes it, as Escape does, and does not leave the page.
 */
export function useRegisterOpenModal(open: boolean, onClose: Close) {
  const closeNow = useEffectEvent(onClose)
  useEffect(() => {
    if (!open) return
    // Otherwise a held Enter would submit a form or confirm a dialog that nobody has read.
    ignoreDoubleClick()
    const close = () => closeNow()
    modals.push(close)
    return () => {
      // Otherwise the second click of a double click on its button would hit what is behind it.
      ignoreDoubleClick()
      modals.splice(modals.indexOf(close), 1)
    }
  }, [open])
}

export const closeFunctionOfTopModal = () => modals.at(-1)

/**
 * Whether the target of a focus event only contains the focused field, in a shadow root. The window of a browser
 * extension is such an element: it is not focusable itself.
 */
const hasFocusInShadowRoot = (element: EventTarget | null) =>
  element instanceof HTMLElement && element.tabIndex < 0 && !element.hasAttribute('tabindex')

/**
 * Hides from an open dialog that the focus is in the window of a browser extension. Otherwise the dialog would take the
 * focus back, and text typed for the extension would go into a field of the dialog.
 */
function ignoreFocusInExtension(event: FocusEvent) {
  if (hasFocusInShadowRoot(event.type === 'focusin' ? event.target : event.relatedTarget)) event.stopPropagation()
}

for (const type of ['focusin', 'focusout'] as const)
  globalThis.document?.documentElement.addEventListener(type, ignoreFocusInExtension)
