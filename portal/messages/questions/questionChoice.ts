/** Whether the user can answer the agent in a card, and the function that sends the answer. */
export type QuestionChoice = {
  /** Whether the user can answer this card now: the card is in the last turn, and no answer is being written. */
  active: boolean
  /** The message that the user sent after this turn. */
  answer?: string
  /** Sends the text as the user's next message. May return a promise. */
  onChoose: (text: string) => unknown
}
