import { DAY_MS } from '#locale/calendar.ts'
import type { Conversation } from '../../agent/conversation.ts'

/**
 * Returns a recap of a conversation whose last question is at least a day old. With a single question, it needs none.
 */
export function recapOf({ rows }: Conversation, now: number): string | null {
  const questions = rows.filter((row) => row.role === 'user')
  const question = questions.at(-1)
  const answer = rows.findLast((row) => row.role === 'assistant' && row.content)
  if (!question || questions.length < 2 || now - question.at < DAY_MS) return null
  const answered = answer?.role === 'assistant' && answer.id > question.id && answer.content?.split('\n')[0]
  return `Lo último que preguntaste fue «${question.content}». ${answered || 'Quedó sin respuesta.'}`
}
