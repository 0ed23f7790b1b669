import { asText, isRecord } from '#base/values.ts'
import type { Language } from '#locale/language.ts'
import type { QuestionChoice } from '../questions/questionChoice.ts'

const CARD_KIND_PATTERN = /^[a-z][a-z\d_-]{0,39}$/
const CARD_TEXT_MAX = 240

export type ChatCard = {
  /** The kind of card. */
  id: string
  titulo?: string
  resumen?: string
  /** The whole tool result. */
  datos: Record<string, unknown>
}

/** The props of every card component. */
export type CardProps = { card: ChatCard; l: Language; cid?: string; choice?: QuestionChoice }

export const parseCardText = (value: unknown) => asText(value).trim().slice(0, CARD_TEXT_MAX) || undefined

export function parseCard(value: unknown): ChatCard | null {
  if (!isRecord(value)) return null
  const id = asText(value.card).trim()
  if (!CARD_KIND_PATTERN.test(id)) return null
  return { id, titulo: parseCardText(value.titulo), resumen: parseCardText(value.resumen), datos: value }
}
