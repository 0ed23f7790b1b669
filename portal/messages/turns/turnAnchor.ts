/** The id of a user turn's element, for whoever scrolls to it. */
export const turnAnchorId = (turnId: string | number) => `turn-${turnId}`
