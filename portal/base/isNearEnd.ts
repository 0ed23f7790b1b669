const NEAR_PX = 80

/** Whether a vertical scroll container is close enough to its end to keep following new content. */
export const isNearEnd = ({ scrollHeight, scrollTop, clientHeight }: Element) =>
  scrollHeight - scrollTop - clientHeight < NEAR_PX
