/**
 * Makes each click in the page start with a movement of the mouse. Tests click faster than people, and the portal would
 * ignore some of their clicks as a second one at the same place (`#base/clicks.ts`).
 */
export function moveMouseBeforeClicks() {
  const move = () => dispatchEvent(new MouseEvent('mousemove', { clientX: -100 }))
  addEventListener('mousedown', move, { capture: true })
}
