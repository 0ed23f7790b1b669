/** The first visible turn, and its distance from the beginning of the transcript. */
export type ReadingPosition = { turn: Element; offset: number }

const getOffsetInScroller = (turn: Element, scroller: Element) =>
  turn.getBoundingClientRect().top - scroller.getBoundingClientRect().top + scroller.scrollTop

export function getReadingPosition(scroller: Element): ReadingPosition | undefined {
  const { top } = scroller.getBoundingClientRect()
  const turns = [...scroller.querySelectorAll('[data-turns] > *')]
  const turn = turns.find((element) => element.getBoundingClientRect().bottom > top)
  return turn && { turn, offset: getOffsetInScroller(turn, scroller) }
}

/**
 * Scrolls by the distance that the turn has moved since `position` was measured, so that the user still sees the same
 * text. Returns the new position.
 */
export function restoreReadingPosition(position: ReadingPosition | undefined, scroller: Element) {
  const moved = position?.turn.isConnected
    ? Math.round(getOffsetInScroller(position.turn, scroller) - position.offset)
    : 0
  // Even a scroll by 0 pixels would interrupt a smooth scroll.
  if (moved) scroller.scrollTop += moved
  return getReadingPosition(scroller)
}
