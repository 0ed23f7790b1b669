/** How a card answers the agent. */
export type QuestionChoice = {
  /** The card may be answered now: its turn is the last one, and nothing is being written. */
  active: boolean
  /** The user's message that followed the turn. */
  answer?: string
  /** Sends the text as the user's next message. May return a promise. */
  onChoose: (text: string) => unknown
}
