const NEAR_PX = 80

/** Whether an element is scrolled to its end, or almost. New content should then scroll into view. */
export const isScrolledNearEnd = ({ scrollHeight, scrollTop, clientHeight }: Element) =>
  scrollHeight - scrollTop - clientHeight < NEAR_PX
