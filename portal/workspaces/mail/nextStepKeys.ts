/** Ctrl+Enter takes a mail's next step: from writing to review, from there to the question before it is sent. */
export const isNextStep = ({ key, ctrlKey, metaKey, repeat }: KeyboardEvent) =>
  key === 'Enter' && (ctrlKey || metaKey) && !repeat

export const NEXT_STEP_HINT = 'Ctrl + Enter'
