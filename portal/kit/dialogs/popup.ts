import type { SyntheticEvent } from 'react'

/**
 * The style of all pop-ups, such as menus and calendars. They are shown above dialogs, because a dialog may contain the
 * button that opens the pop-up.
 */
export const POPUP_CLASS =
  'z-popup rounded-xl bg-surface text-ink shadow-float outline-none data-[state=open]:animate-fade-in'

export const isPopupOpen = () => document.querySelector('.z-popup[data-state=open]') !== null

const stopPropagation = (event: SyntheticEvent) => event.stopPropagation()

/**
 * The props that let a pop-up scroll while a dialog is open. A dialog blocks scrolling outside itself, and pop-ups are
 * rendered outside the dialog.
 */
export const SCROLLABLE_OVER_DIALOGS = { onWheel: stopPropagation, onTouchMove: stopPropagation }

const preventDefault = (event: Event) => event.preventDefault()

/** The props of a popover that does not change the focus when it opens or closes. */
export const NO_AUTO_FOCUS = { onOpenAutoFocus: preventDefault, onCloseAutoFocus: preventDefault }
