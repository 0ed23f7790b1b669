import { clamp } from '#base/values.ts'
import type { ConversationSummary } from '#core/api/conversationRecords.ts'
import type { User } from '../accounts.ts'
import { SCRIPTS } from '../agent/chooseScript.ts'
import { addHistoryRow, type Conversation, historyPage, newConversation } from '../agent/conversation.ts'
import {
  addConversation,
  conversationsOf,
  findRequestedConversation,
  visibleConversations,
} from '../agent/conversations.ts'
import { GUIDE_AREAS } from '../agent/guideAreas.ts'
import { receiveMessage } from '../agent/receiveMessage.ts'
import { companyOf } from '../company/company.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'

function toSummary({ id, title, createdAt, shared, owner }: Conversation, user: User): ConversationSummary {
  return { id, title, created_at: createdAt, compartida: shared, mia: owner === user ? 1 : 0 }
}

function addDemoControlRoutes(demo: Demo) {
  /** Adds two thousand conversations, or `?count=` of them, for the sample company's administrator. */
  demo.site.post('/__demo/conversations/many', (c) => {
    const owner =
      demo.users.find(({ organization }) => organization.sample) ?? rejectRequest(404, 'No hay empresa de ejemplo.')
    const count = clamp(Number(c.req.query('count')) || 2000, 1, 20_000)
    const { customers } = companyOf(owner.organization, demo).trade
    for (let made = 1; made <= count; made += 1) {
      const { name, termDays } = customers[made % customers.length] ?? rejectRequest(404, 'No hay clientes.')
      const at = demo.now() - made * 4 * 3_600_000
      const conversation = newConversation(owner, at, { title: `Plazo de pago de ${name}` })
      addHistoryRow(conversation, { role: 'user', id: 0, at, content: `¿A cuántos días paga ${name}?` })
      addHistoryRow(conversation, { role: 'assistant', at, content: `${name} paga a ${termDays} días.` })
      conversationsOf(owner.organization, demo).set(conversation.id, conversation)
    }
    return c.json({ count })
  })

  demo.site.post('/__demo/conversations/release', (c) => {
    for (const organization of demo.organizations) {
      for (const { run } of conversationsOf(organization, demo).values()) run?.release()
    }
    return c.json({ ok: true })
  })
}

export default async function addConversationRoutes(demo: Demo) {
  await Promise.all([SCRIPTS.load(), GUIDE_AREAS.load()])
  const requested = (c: DemoContext) => findRequestedConversation(demo, c)
  const visible = (c: DemoContext) => visibleConversations(demo, c.var.session)
  const requireOwnConversation = (c: DemoContext) =>
    requested(c).owner === c.var.session.user
      ? requested(c)
      : rejectRequest(403, 'Solo quien creó la conversación puede cambiarla.')

  function respondWithNewConversation(c: DemoContext, fields?: Partial<Conversation>) {
    const { session } = c.var
    return c.json(
      toSummary(addConversation(demo, session, newConversation(session.user, demo.now(), fields)), session.user),
    )
  }

  demo.api.get('/conversations', (c) =>
    c.json(visible(c).map((conversation) => toSummary(conversation, c.var.session.user))),
  )
  demo.api.post('/conversations', (c) => respondWithNewConversation(c))
  demo.api.get('/conversations/:id', (c) => c.json(historyPage(requested(c), Number(c.req.query('before')))))

  demo.api.patch('/conversations/:id', async (c) => {
    const conversation = requireOwnConversation(c)
    const { title = conversation.title, compartida = conversation.shared } =
      await c.req.json<Partial<ConversationSummary>>()
    conversation.title = title.trim() || rejectRequest(400, 'Escribí un título.')
    conversation.shared = compartida
    return c.json(toSummary(conversation, c.var.session.user))
  })

  demo.api.delete('/conversations/:id', async (c) => {
    const { id, run } = requireOwnConversation(c)
    conversationsOf(c.var.session.organization, demo).delete(id)
    await run?.stop()
    return c.json({ ok: true })
  })

  demo.api.post('/conversations/:id/fork', async (c) => {
    const { title, rows, lastRowId, uploads, deliveredFiles } = requested(c)
    const { mensaje } = await c.req.json<{ mensaje: number | string }>()
    const from = rows.findIndex(({ id, role }) => role === 'user' && id === Number(mensaje))
    if (from < 0) rejectRequest(404, 'No encontramos ese mensaje.')
    const nextTurn = rows.findIndex(({ role }, index) => index > from && role === 'user')
    const copiedRows = rows.slice(0, nextTurn < 0 ? undefined : nextTurn)
    return respondWithNewConversation(c, {
      title: `${title} (continuación)`,
      rows: copiedRows,
      lastRowId,
      uploads: [...uploads],
      deliveredFiles: [...deliveredFiles],
    })
  })

  demo.api.post('/conversations/:id/chat', (c) => receiveMessage(demo, c, requested(c)))
  demo.api.get('/conversations/:id/stream', (c) => requested(c).run?.streamEvents('latecomer') ?? c.body(null, 204))
  demo.api.post('/conversations/:id/stop', async (c) => {
    await requested(c).run?.stop()
    return c.json({ ok: true })
  })

  demo.api.get('/runs/active', (c) => c.json({ runs: visible(c).flatMap(({ id, run }) => (run ? [id] : [])) }))

  addDemoControlRoutes(demo)
}
