const NEAR_PX = 80

/** Of a box that scrolls down: near enough to its end for what arrives there to be followed. */
export const isNearEnd = ({ scrollHeight, scrollTop, clientHeight }: Element) =>
  scrollHeight - scrollTop - clientHeight < NEAR_PX
