/** Whether and how a card can answer the agent. */
export type QuestionChoice = {
  /** Whether the card can be answered now: it is in the last turn, and no answer is being written. */
  active: boolean
  /** The user's message after the turn. */
  answer?: string
  /** Sends the text as the user's next message. May return a promise. */
  onChoose: (text: string) => unknown
}
