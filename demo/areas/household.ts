/*
 * Serves a user's personal finances: one route reads a month, and the others change the household
 * that `householdOf` keeps for that user. Forms are parsed before the household is fetched, so an
 * invalid one changes nothing. The changes are made in place, and the next read of the month shows
 * them.
 */
import { randomUUID } from 'node:crypto'
import { foldForSearch } from '#base/text.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { parseEditForm } from '../routes/parseEditForm.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { parseAccount, parseBudgetLimit, parseMovement, parseSubscription } from './household/parseForms.ts'
import { householdOf } from './household/seed.ts'
import { householdMonth } from './household/views.ts'

export default function addPersonalFinanceRoutes(demo: Demo) {
  const { api } = demo
  // Every route that writes gets its household here, so none can skip the permission check.
  // Reading the workspace does not need that permission.
  const editableHousehold = (c: DemoContext) => householdOf(requirePermission(c.var.session, 'editar_datos').user, demo)
  const rejectMissingRecord = () => rejectRequest(404, 'Ese registro ya no existe.')

  api.get('/personal-finance/workspace', (c) => c.json(householdMonth(demo, c.var.session.user, c.req.query())))

  api.post('/personal-finance/movements', async (c) => {
    const movement = { ...parseMovement(await parseEditForm(c)), id: randomUUID() }
    editableHousehold(c).movements.push(movement)
    return c.json({ id: movement.id })
  })

  api.put('/personal-finance/budgets', async (c) => {
    const limit = parseBudgetLimit(await parseEditForm(c))
    const household = editableHousehold(c)
    // A limit is identified by category and currency together, so a limit for Salud in EUR leaves
    // the one in ARS alone. Leaving out the old one first prevents duplicates, and a limit of 0 is
    // then not added back.
    const others = household.limits.filter(
      (other) => other.category !== limit.category || other.currency !== limit.currency,
    )
    household.limits = limit.limitCents ? [...others, limit] : others
    return c.json({ ok: true })
  })

  api.post('/personal-finance/subscriptions', async (c) => {
    const subscription = { ...parseSubscription(await parseEditForm(c)), id: randomUUID(), active: true }
    editableHousehold(c).subscriptions.push(subscription)
    return c.json({ id: subscription.id })
  })

  api.patch('/personal-finance/subscriptions/:id', async (c) => {
    const { active } = (await parseEditForm(c)).body
    const subscription =
      editableHousehold(c).subscriptions.find(({ id }) => id === c.req.param('id')) ?? rejectMissingRecord()
    // Only a real boolean is accepted. The text "false" gets a 400, where a test for truth would
    // have activated the subscription.
    subscription.active = typeof active === 'boolean' ? active : rejectRequest(400, 'Falta decir si queda activa.')
    return c.json({ ok: true })
  })

  api.put('/personal-finance/accounts', async (c) => {
    const sent = parseAccount(await parseEditForm(c))
    const { accounts } = editableHousehold(c)
    const existing = accounts.find(
      ({ name, currency }) => foldForSearch(name) === foldForSearch(sent.name) && currency === sent.currency,
    )
    // Change only the balance. The form's default kind is "Banco", which would turn a debt into money that the user
    // owns.
    if (existing) existing.balanceCents = sent.balanceCents
    else accounts.push({ ...sent, id: randomUUID() })
    return c.json({ ok: true })
  })

  // Limits are not in this list because they have no id. They are removed by sending 0.
  for (const list of ['movements', 'subscriptions', 'accounts'] as const) {
    api.delete(`/personal-finance/${list}/:id`, (c) => {
      const records = editableHousehold(c)[list]
      const index = records.findIndex(({ id }) => id === c.req.param('id'))
      // A missing record must be rejected before `splice` runs, because an index of -1 would
      // delete the last record.
      records.splice(index < 0 ? rejectMissingRecord() : index, 1)
      return c.json({ ok: true })
    })
  }
}
