import type { SyntheticEvent } from 'react'

/** The style of everything that opens from a control. It is above dialogs, since it may be opened inside one. */
export const POPUP_CLASS =
  'z-popup rounded-xl bg-surface text-ink shadow-float outline-none data-[state=open]:animate-fade-in'

export const isPopupOpen = () => document.querySelector('.z-popup[data-state=open]') !== null

const stopPropagation = (event: SyntheticEvent) => event.stopPropagation()

/**
 * Lets a popup scroll while a dialog is open. The dialog blocks scrolling outside itself, and popups are rendered at
 * the end of the page.
 */
export const SCROLLABLE_OVER_DIALOGS = { onWheel: stopPropagation, onTouchMove: stopPropagation }

const preventDefault = (event: Event) => event.preventDefault()

/** For a popover that neither takes the focus when it opens nor moves it when it closes. */
export const NO_AUTO_FOCUS = { onOpenAutoFocus: preventDefault, onCloseAutoFocus: preventDefault }
