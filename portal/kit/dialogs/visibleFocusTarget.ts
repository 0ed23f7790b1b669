/** SVG elements too, because a click in a chart can open a dialog. */
export type Focusable = HTMLElement | SVGElement

/**
 * Returns the element to focus after a menu or dialog closes: usually `button`. If that is in a closed panel and so
 * invisible, the button that opens the panel.
 */
export function visibleFocusTarget(button: Focusable): Focusable {
  // Chrome knows the newer name of this option, `visibilityProperty`, only since version 121.
  if (button.checkVisibility({ checkVisibilityCSS: true })) return button
  const panel = button.closest('[data-panel]')
  return (panel && document.querySelector<HTMLElement>(`[aria-controls="${panel.id}"]`)) ?? button
}
