import { DAY_MS } from '#locale/calendar.ts'
import type { Conversation } from '../../agent/conversation.ts'

/**
 * Returns a recap of a conversation. Null if the conversation has a single question, or if the last one is less than a
 * day old.
 */
export function recapOf({ rows }: Conversation, now: number): string | null {
  const questions = rows.filter((row) => row.role === 'user')
  const question = questions.at(-1)
  const answer = rows.findLast((row) => row.role === 'assistant' && row.content)
  if (!question || questions.length < 2 || now - question.at < DAY_MS) return null
  const answered = answer?.role === 'assistant' && answer.id > question.id && answer.content?.split('\n')[0]
  return `Lo último que preguntaste fue «${question.content}». ${answered || 'Quedó sin respuesta.'}`
}
