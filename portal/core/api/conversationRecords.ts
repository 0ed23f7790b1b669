export type ConversationSummary = {
  id: string
  title: string
  created_at: number
  compartida?: boolean
  /** 1 for the user's own conversation, 0 for one that a colleague shared. */
  mia?: 0 | 1
}

export type AnswerVote = {
  /** The position of the answer, counted from the end of the conversation. */
  desde_el_final: number
  /** Null removes the vote. */
  valor: 'util' | 'no_util' | null
  motivo?: string | null
  detalle?: string | null
}
