/** Returns the DOM id of a user's turn, to scroll to it. */
export const turnAnchorId = (turnId: string | number) => `turn-${turnId}`
