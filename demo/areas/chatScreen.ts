// What the chat screen shows around a conversation: the composer's options, memory, recap and proposals.
import type { AssistantOptions } from '#core/api/knowledge.ts'
import type { Organization, User } from '../accounts.ts'
import { findRequestedConversation } from '../agent/conversations.ts'
import { companyOf } from '../company/company.ts'
import { type Demo, rejectRequest, statePerOwner } from '../demo.ts'
import { mayUseCompany } from '../sessions.ts'
import { chatProposalsFor } from './chatScreen/proposals.ts'
import { recapOf } from './chatScreen/recap.ts'

/** How many characters of a conversation the agent remembers, and how many of them its instructions take. */
const MEMORY_CHARACTERS = 200_000
const INSTRUCTION_CHARACTERS = 24_000

export const assistantOptionsOf = statePerOwner((_: User): AssistantOptions => ({ approval: 'ask' }))
/** The titles of the actions that the user has permanently allowed. Choosing "Preguntame" again clears them. */
export const permanentApprovalsOf = statePerOwner((_: User) => new Set<string>())
const decidedProposalsOf = statePerOwner((_: Organization) => new Set<string>())

export default function addChatScreenRoutes(demo: Demo) {
  const assistantChoices = (user: User) => ({
    models: [],
    options: assistantOptionsOf(user, demo),
    guest: Boolean(user.guest),
  })

  demo.api.get('/assistant-options', (c) => c.json(assistantChoices(c.var.session.user)))
  demo.api.put('/assistant-options', async (c) => {
    const { user } = c.var.session
    const options = await c.req.json<AssistantOptions>()
    if (user.guest) rejectRequest(403, 'Creá tu cuenta para cambiar estas opciones.')
    if (options.approval !== 'ask' && options.approval !== 'auto')
      rejectRequest(400, 'Ese modo de aprobación no existe.')
    Object.assign(assistantOptionsOf(user, demo), options)
    if (options.approval === 'ask') permanentApprovalsOf(user, demo).clear()
    return c.json(assistantChoices(user))
  })

  demo.api.get('/sociedades', (c) => {
    const { organization, user } = c.var.session
    const { invoices, orders } = companyOf(organization, demo).trade
    const records = Object.groupBy([...invoices, ...orders], ({ company }) => company)
    const allowed = organization.companies.filter(({ id }) => mayUseCompany(user, id))
    return c.json(allowed.map(({ id, nombre }) => ({ id, nombre, registros: records[id]?.length ?? 0 })))
  })

  demo.api.get('/conversations/:id/memoria', (c) => {
    const { rows } = findRequestedConversation(demo, c)
    const lastCompaction = rows.findLastIndex(({ role }) => role === 'compaction')
    const characters = INSTRUCTION_CHARACTERS + JSON.stringify(rows.slice(lastCompaction + 1)).length
    return c.json({ usada: Math.min(1, characters / MEMORY_CHARACTERS) })
  })
  demo.api.get('/conversations/:id/recap', (c) =>
    c.json({ recap: recapOf(findRequestedConversation(demo, c), demo.now()) }),
  )

  demo.api.get('/proposals', ({ var: { session }, json }) => {
    const decided = decidedProposalsOf(session.organization, demo)
    return json(chatProposalsFor(demo, session).filter(({ clave }) => !decided.has(clave)))
  })
  demo.api.post('/proposals/:key', async (c) => {
    const { session } = c.var
    const key = c.req.param('key')
    const { estado } = await c.req.json<{ estado?: string }>()
    if (estado !== 'aceptada' && estado !== 'descartada') rejectRequest(400, 'Esa decisión no existe.')
    if (!chatProposalsFor(demo, session).some(({ clave }) => clave === key))
      rejectRequest(404, 'Esa propuesta ya no existe.')
    decidedProposalsOf(session.organization, demo).add(key)
    return c.json({ ok: true })
  })
}
