/** A chart opens dialogs too. */
export type Focusable = HTMLElement | SVGElement

/** A button in a closed panel cannot take the keyboard back: the one that opens the panel stands in for it. */
export function visibleOpener(button: Focusable): Focusable {
  if (button.checkVisibility({ visibilityProperty: true })) return button
  const panel = button.closest('[data-panel]')
  return (panel && document.querySelector<HTMLElement>(`[aria-controls="${panel.id}"]`)) ?? button
}
