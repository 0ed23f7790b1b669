/** The first turn in sight, and how far below the beginning of the transcript it stands. */
export type ReadingPlace = { turn: Element; depth: number }

const depthOf = (turn: Element, scroller: Element) =>
  turn.getBoundingClientRect().top - scroller.getBoundingClientRect().top + scroller.scrollTop

export function readingPlace(scroller: Element): ReadingPlace | undefined {
  const { top } = scroller.getBoundingClientRect()
  const turns = [...scroller.querySelectorAll('[data-turns] > *')]
  const turn = turns.find((one) => one.getBoundingClientRect().bottom > top)
  return turn && { turn, depth: depthOf(turn, scroller) }
}

/** Scrolls by as much as the turn has been pushed, and gives the place as it is then. */
export function returnTo(place: ReadingPlace | undefined, scroller: Element) {
  const pushed = place?.turn.isConnected ? Math.round(depthOf(place.turn, scroller) - place.depth) : 0
  // Even a scroll by nothing would end a glide that is under way.
  if (pushed) scroller.scrollTop += pushed
  return readingPlace(scroller)
}
