import type { AnswerVote } from '#core/api/conversationRecords.ts'
import type { User } from '../accounts.ts'
import type { HistoryRow } from '../agent/conversation.ts'
import { requestedConversation } from '../agent/conversations.ts'
import { type Demo, type DemoContext, rejectRequest, stateOf } from '../demo.ts'

/**
 * The user's votes, by conversation and question, so that a vote stays with its answer when the conversation goes on.
 */
const votesOf = stateOf((_: User) => new Map<string, AnswerVote>())

const isRequest = ({ role }: HistoryRow) => role === 'user'

export default function feedback(demo: Demo) {
  function requestedVotes(c: DemoContext) {
    const { id, rows } = requestedConversation(demo, c)
    const fromEnd = rows.filter(isRequest).reverse()
    return { votes: votesOf(c.var.session.user, demo), keys: fromEnd.map((row) => `${id} ${row.id}`) }
  }

  demo.api.get('/conversations/:id/feedback', (c) => {
    const { votes, keys } = requestedVotes(c)
    const votos = keys.map((key, index) => ({ ...votes.get(key), desde_el_final: index })).filter(({ valor }) => valor)
    return c.json({ votos })
  })

  demo.api.put('/conversations/:id/feedback', async (c) => {
    const { votes, keys } = requestedVotes(c)
    const vote = await c.req.json<AnswerVote>()
    const key = keys[vote.desde_el_final] ?? rejectRequest(404, 'No encontramos esa respuesta.')
    votes.set(key, { motivo: null, detalle: null, ...vote })
    return c.json({ ok: true })
  })
}
