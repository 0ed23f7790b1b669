/** Includes SVG elements, because a click in a chart can open a dialog. */
export type Focusable = HTMLElement | SVGElement

/**
 * Returns the element to focus after a menu or dialog closes. This is `button`, unless it is hidden in a closed panel.
 * Then it is the button that opens the panel.
 */
export function findVisibleFocusTarget(button: Focusable): Focusable {
  // Use the old name of this option. Chrome before version 121 does not know the new name, `visibilityProperty`.
  if (button.checkVisibility({ checkVisibilityCSS: true })) return button
  const panel = button.closest('[data-panel]')
  return (panel && document.querySelector<HTMLElement>(`[aria-controls="${panel.id}"]`)) ?? button
}
