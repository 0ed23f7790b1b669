/**
 * Whether the user pressed Ctrl+Enter. It moves a mail to its next step: from the editor to the review, and from there
 * to the confirmation to send it.
 */
export const isNextStepShortcut = ({ key, ctrlKey, metaKey, repeat }: KeyboardEvent) =>
  key === 'Enter' && (ctrlKey || metaKey) && !repeat

export const NEXT_STEP_HINT = 'Ctrl + Enter'
