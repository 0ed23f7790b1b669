import { formatCsv } from '#locale/csv.ts'
import { formatDate } from '#locale/formatDates.ts'
import { nextId } from '../../../company/trade/newRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../../demo.ts'
import { findById, parseBody, requireDay } from '../../../routes/requestValues.ts'
import { centsToUnits } from '../../../routes/units.ts'
import { requireCurrentVersion, runOnce } from '../../../routes/writes.ts'
import { type Cycle, cyclesOf, emitCycle, moveOn, prepareCycle } from '../bulk/cycles.ts'
import { canRevise, closureOf, detailOf, exceptionsOf, summaryOf, trialOf } from '../bulk/cycleViews.ts'
import { sentName } from '../bulk/sentTerms.ts'
import { checkConfirmed } from '../mailInput.ts'
import { type Office, officeOf } from '../office.ts'

function create({ company, session, issuer: issuerOf }: Office, sent: Record<string, unknown>) {
  const [all, issuer] = [cyclesOf(company, company.demo), issuerOf(sent.issuerId)]
  const cycle: Cycle = {
    id: nextId('ciclo', all),
    name: sentName(sent.name),
    from: requireDay(sent.from),
    to: requireDay(sent.to),
    issuer,
    mode: issuer.mode,
    dualControl: sent.requireDualControl === true,
    preparedBy: session.user.username,
    state: 'preparing',
    version: 0,
    entries: [],
  }
  if (cycle.to < cycle.from) rejectRequest(400, 'El ciclo termina antes de empezar: revisá sus fechas.')
  all.unshift(cycle)
  prepareCycle(company, cycle)
  return { id: cycle.id }
}

export default function cycles(demo: Demo) {
  const visible = ({ company, scope }: Office) => cyclesOf(company, demo).filter(({ issuer }) => scope.matches(issuer))
  const find = (c: DemoContext, office = officeOf(demo, c)) => findById(visible(office), c.req.param('id'), 'ese ciclo')

  demo.api.get('/invoicing/cycles', (c) => c.json(visible(officeOf(demo, c)).map(summaryOf)))
  demo.api.get('/invoicing/cycles/:id', (c) => c.json(detailOf(find(c), c.req.query())))
  demo.api.get('/invoicing/cycles/:id/trial', (c) => c.json(trialOf(officeOf(demo, c).trade, find(c))))
  demo.api.get('/invoicing/cycles/:id/closure', (c) => c.json(closureOf(find(c))))

  demo.api.get('/invoicing/cycles/:id/exceptions.csv', (c) => {
    const cycle = find(c, officeOf(demo, c, 'exportar'))
    const lines = exceptionsOf(cycle).map(({ customer, date, currency, totalCents, error }) => [
      customer,
      formatDate(date),
      currency,
      totalCents === null ? null : centsToUnits(totalCents),
      error,
    ])
    return c.body(formatCsv([['Cliente', 'Fecha', 'Moneda', 'Total', 'Motivo'], ...lines], 'semicolon'), 200, {
      'content-type': 'text/csv;charset=utf-8',
      'content-disposition': `attachment; filename="excepciones-${cycle.id}.csv"`,
    })
  })

  demo.api.post('/invoicing/cycles', async (c) => {
    const office = officeOf(demo, c, 'editar_datos')
    const sent = await parseBody(c)
    return c.json(runOnce(office.session.organisation, sent.requestKey, () => create(office, sent)))
  })

  demo.api.post('/invoicing/cycles/:id/approve', async (c) => {
    const office = officeOf(demo, c, 'emitir_facturas')
    const sent = await parseBody(c)
    const cycle = find(c, office)
    checkConfirmed(sent)
    requireCurrentVersion(cycle, sent.version)
    if (cycle.state !== 'ready') rejectRequest(409, 'Este ciclo no está para autorizar.')
    if (cycle.dualControl && cycle.preparedBy === office.session.user.username) {
      rejectRequest(403, 'Este ciclo tiene doble control: tiene que autorizarlo otra persona, no quien lo preparó.')
    }
    void emitCycle(office, cycle)
    return c.json({ id: cycle.id })
  })

  for (const action of ['refresh', 'cancel']) {
    demo.api.post(`/invoicing/cycles/:id/${action}`, async (c) => {
      const office = officeOf(demo, c, 'editar_datos')
      const { version } = await parseBody(c)
      const cycle = find(c, office)
      requireCurrentVersion(cycle, version)
      if (!canRevise(cycle)) rejectRequest(409, 'Este ciclo ya no se puede cambiar.')
      if (action === 'refresh') prepareCycle(office.company, cycle)
      else moveOn(Object.assign(cycle, { entries: [] }), 'cancelled')
      return c.json({ id: cycle.id })
    })
  }
}
