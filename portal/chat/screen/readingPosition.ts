/** The first turn in sight, and how far below the beginning of the transcript it stands. */
export type ReadingPosition = { turn: Element; depth: number }

const depthOf = (turn: Element, scroller: Element) =>
  turn.getBoundingClientRect().top - scroller.getBoundingClientRect().top + scroller.scrollTop

export function readingPosition(scroller: Element): ReadingPosition | undefined {
  const { top } = scroller.getBoundingClientRect()
  const turns = [...scroller.querySelectorAll('[data-turns] > *')]
  const turn = turns.find((one) => one.getBoundingClientRect().bottom > top)
  return turn && { turn, depth: depthOf(turn, scroller) }
}

/** Scrolls by as much as the turn has been pushed, and gives the place as it is then. */
export function restorePosition(position: ReadingPosition | undefined, scroller: Element) {
  const pushed = position?.turn.isConnected ? Math.round(depthOf(position.turn, scroller) - position.depth) : 0
  // Even a scroll by nothing would end a glide that is under way.
  if (pushed) scroller.scrollTop += pushed
  return readingPosition(scroller)
}
