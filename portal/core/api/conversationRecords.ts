export type ConversationSummary = {
  id: string
  title: string
  created_at: number
  compartida?: boolean
  /** 0 for a conversation that another member shared. */
  mia?: 0 | 1
}

export type AnswerVote = {
  /** The place of the answer, counted from the end of the conversation. */
  desde_el_final: number
  /** Null takes the vote back. */
  valor: 'util' | 'no_util' | null
  motivo?: string | null
  detalle?: string | null
}
