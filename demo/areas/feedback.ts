import type { AnswerVote } from '#core/api/conversationRecords.ts'
import type { User } from '../accounts.ts'
import type { HistoryRow } from '../agent/conversation.ts'
import { findRequestedConversation } from '../agent/conversations.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../demo.ts'

/** The user's votes, by conversation and question. A vote stays with its answer when new questions follow. */
const votesOf = statePerOwner((_: User) => new Map<string, AnswerVote>())

const isUserMessage = ({ role }: HistoryRow) => role === 'user'

export default function addFeedbackRoutes(demo: Demo) {
  function requestedVotes(c: DemoContext) {
    const { id, rows } = findRequestedConversation(demo, c)
    const fromEnd = rows.filter(isUserMessage).reverse()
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
