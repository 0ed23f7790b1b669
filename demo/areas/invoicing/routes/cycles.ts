import { formatCsv } from '#locale/csv.ts'
import { formatDate } from '#locale/formatDates.ts'
import { nextId } from '../../../company/trade/newRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../../demo.ts'
import { findById, parseBody, requireDay } from '../../../routes/requestValues.ts'
import { centsToUnits } from '../../../routes/units.ts'
import { requireCurrentVersion, runOnce } from '../../../routes/writes.ts'
import { type Cycle, cyclesOf, issueInvoicesOfCycle, prepareCycle, setCycleState } from '../bulk/cycles.ts'
import { canRevise, cycleClosure, cycleDetail, cycleSummary, cycleTrial, exceptionsOf } from '../bulk/cycleViews.ts'
import { parseName } from '../bulk/parseName.ts'
import { type InvoicingContext, invoicingContext } from '../invoicingContext.ts'
import { requireConfirmation } from '../mailInput.ts'

function createCycle({ company, session, issuer: issuerOf }: InvoicingContext, sent: Record<string, unknown>) {
  const [all, issuer] = [cyclesOf(company, company.demo), issuerOf(sent.issuerId)]
  const cycle: Cycle = {
    id: nextId('ciclo', all),
    name: parseName(sent.name),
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

export default function addBillingCycleRoutes(demo: Demo) {
  const visible = ({ company, scope }: InvoicingContext) =>
    cyclesOf(company, demo).filter(({ issuer }) => scope.matches(issuer))
  const findCycle = (c: DemoContext, context = invoicingContext(demo, c)) =>
    findById(visible(context), c.req.param('id'), 'ese ciclo')

  demo.api.get('/invoicing/cycles', (c) => c.json(visible(invoicingContext(demo, c)).map(cycleSummary)))
  demo.api.get('/invoicing/cycles/:id', (c) => c.json(cycleDetail(findCycle(c), c.req.query())))
  demo.api.get('/invoicing/cycles/:id/trial', (c) => c.json(cycleTrial(invoicingContext(demo, c).trade, findCycle(c))))
  demo.api.get('/invoicing/cycles/:id/closure', (c) => c.json(cycleClosure(findCycle(c))))

  demo.api.get('/invoicing/cycles/:id/exceptions.csv', (c) => {
    const cycle = findCycle(c, invoicingContext(demo, c, 'exportar'))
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
    const context = invoicingContext(demo, c, 'editar_datos')
    const sent = await parseBody(c)
    return c.json(runOnce(context.session.organization, sent.requestKey, () => createCycle(context, sent)))
  })

  demo.api.post('/invoicing/cycles/:id/approve', async (c) => {
    const context = invoicingContext(demo, c, 'emitir_facturas')
    const sent = await parseBody(c)
    const cycle = findCycle(c, context)
    requireConfirmation(sent)
    requireCurrentVersion(cycle, sent.version)
    if (cycle.state !== 'ready') rejectRequest(409, 'Este ciclo todavía no está listo para autorizar.')
    if (cycle.dualControl && cycle.preparedBy === context.session.user.username) {
      rejectRequest(403, 'Este ciclo tiene doble control: tiene que autorizarlo otra persona, no quien lo preparó.')
    }
    void issueInvoicesOfCycle(context, cycle)
    return c.json({ id: cycle.id })
  })

  for (const action of ['refresh', 'cancel']) {
    demo.api.post(`/invoicing/cycles/:id/${action}`, async (c) => {
      const context = invoicingContext(demo, c, 'editar_datos')
      const { version } = await parseBody(c)
      const cycle = findCycle(c, context)
      requireCurrentVersion(cycle, version)
      if (!canRevise(cycle)) rejectRequest(409, 'Este ciclo ya no se puede cambiar.')
      if (action === 'refresh') prepareCycle(context.company, cycle)
      else setCycleState(Object.assign(cycle, { entries: [] }), 'cancelled')
      return c.json({ id: cycle.id })
    })
  }
}
