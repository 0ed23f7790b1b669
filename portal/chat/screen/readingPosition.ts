/** The first visible turn, and its distance from the beginning of the transcript. */
export type ReadingPosition = { turn: Element; depth: number }

const depthOf = (turn: Element, scroller: Element) =>
  turn.getBoundingClientRect().top - scroller.getBoundingClientRect().top + scroller.scrollTop

export function readingPosition(scroller: Element): ReadingPosition | undefined {
  const { top } = scroller.getBoundingClientRect()
  const turns = [...scroller.querySelectorAll('[data-turns] > *')]
  const turn = turns.find((one) => one.getBoundingClientRect().bottom > top)
  return turn && { turn, depth: depthOf(turn, scroller) }
}

/** Scrolls by the distance that the turn has moved since, and returns the new position. */
export function restorePosition(position: ReadingPosition | undefined, scroller: Element) {
  const pushed = position?.turn.isConnected ? Math.round(depthOf(position.turn, scroller) - position.depth) : 0
  // Even a scroll by 0 pixels would interrupt a smooth scroll.
  if (pushed) scroller.scrollTop += pushed
  return readingPosition(scroller)
}
