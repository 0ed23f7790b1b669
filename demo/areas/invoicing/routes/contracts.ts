import { asText } from '#base/values.ts'
import type {
  ContractState,
  ContractSummary,
  ContractTerms,
  RecurringContract,
} from '#core/api/invoicing/recurringRecords.ts'
import { nextId } from '../../../company/trade/newRecords.ts'
import { type Demo, rejectRequest } from '../../../demo.ts'
import { type Filters, pageOf } from '../../../routes/pageOf.ts'
import { findById, parseBody, requireDay, requireOneOf } from '../../../routes/requestValues.ts'
import { requirePermission } from '../../../routes/requirePermission.ts'
import { requireCurrentVersion, runOnce } from '../../../routes/writes.ts'
import { parseName } from '../bulk/parseName.ts'
import { type Contract, contractsOf, findBaseInvoice, invoicesWithOrigin } from '../bulk/recurring.ts'
import { type InvoicingContext, invoicingContext } from '../invoicingContext.ts'
import { requireConfirmation } from '../mailInput.ts'
import { invoiceView } from '../views.ts'

type Sent = Record<string, unknown>

const STEPS: Record<string, { from: ContractState[]; to: ContractState; historyText: string }> = {
  pause: { from: ['active'], to: 'paused', historyText: 'Pausó el abono' },
  resume: { from: ['paused'], to: 'active', historyText: 'Reanudó el abono' },
  cancel: { from: ['active', 'paused', 'ended'], to: 'cancelled', historyText: 'Finalizó el contrato' },
}

const visibleContracts = ({ company, scope }: InvoicingContext) =>
  contractsOf(company, company.demo).filter(({ base }) => scope.matches(base))
const findContract = (context: InvoicingContext, id: unknown) => findById(visibleContracts(context), id, 'ese contrato')

const contractSummary = ({ id, name, state, reference, frequency, base, template }: Contract): ContractSummary => ({
  id,
  name,
  state,
  reference,
  frequency,
  customer: base.customer.name,
  totalCents: template.totals?.totalCents ?? null,
  currency: template.currency ?? 'ARS',
})

function contractDetail(context: InvoicingContext, contract: Contract, query: Filters): RecurringContract {
  const { base, version: revision, ...kept } = contract
  const { rows, pages } = pageOf(invoicesWithOrigin(context, contract.id).toReversed(), query, { size: 6 })
  return {
    ...kept,
    ...contractSummary(contract),
    revision,
    customerId: base.customer.id,
    issuer: base.issuer.name,
    mode: base.issuer.mode,
    documents: rows.map(({ id, date, state, totalCents, currency }) => ({
      invoiceId: id,
      date,
      state,
      totalCents,
      currency,
    })),
    documentPages: pages,
  }
}

function parseContractTerms(sent: Sent): ContractTerms {
  const [startDate, nextDate] = [requireDay(sent.startDate), requireDay(sent.nextDate)]
  const endDate = sent.endDate ? requireDay(sent.endDate) : null
  if (endDate && endDate < startDate) rejectRequest(400, 'La vigencia termina antes de empezar.')
  if (nextDate < startDate) rejectRequest(400, 'La próxima factura no puede ser anterior al inicio de la vigencia.')
  return {
    startDate,
    nextDate,
    endDate,
    notes: asText(sent.notes),
    autoEmit: sent.autoEmit === true,
    name: parseName(sent.name),
    reference: parseName(sent.reference, 'la referencia'),
    frequency: requireOneOf(['weekly', 'monthly', 'quarterly', 'yearly'], sent.frequency, 'Elegí la frecuencia.'),
    period: requireOneOf(['source', 'calendar'], sent.period, 'Elegí el período de servicios.'),
  }
}

/**
 * Returns the contract's base invoice with its template. Unless the user has chosen another invoice or version, both
 * stay as stored, even if the invoice has changed since.
 */
function chosenBaseInvoice(context: InvoicingContext, sent: Sent, stored?: Contract) {
  if (stored && stored.base.id === sent.invoiceId && stored.template.version === sent.invoiceVersion) {
    return { base: stored.base, template: stored.template }
  }
  const base = findBaseInvoice(context, sent.invoiceId)
  requireCurrentVersion(base, sent.invoiceVersion)
  if (stored && (base.customer !== stored.base.customer || base.issuer !== stored.base.issuer)) {
    rejectRequest(400, 'La factura de base tiene que ser del cliente y del emisor del contrato.')
  }
  return { base, template: structuredClone(invoiceView(base)) }
}

function recordChange({ session, company }: InvoicingContext, contract: Contract, action: string) {
  contract.version += 1
  contract.history.unshift({ action, actor: session.user.name, at: company.demo.timestamp() })
  return { id: contract.id }
}

function saveContract(context: InvoicingContext, sent: Sent) {
  const stored = sent.id ? findContract(context, sent.id) : undefined
  const terms = parseContractTerms(sent)
  if (terms.autoEmit || stored?.autoEmit) requirePermission(context.session, 'emitir_facturas')
  if (stored) requireCurrentVersion(stored, sent.revision)
  if (stored?.state === 'cancelled') rejectRequest(409, 'Un contrato finalizado no se puede cambiar.')
  const running = terms.endDate && terms.nextDate > terms.endDate ? 'ended' : 'active'
  const state: ContractState = stored?.state === 'paused' ? 'paused' : running
  const fields = { ...terms, ...chosenBaseInvoice(context, sent, stored), state }
  if (stored) return recordChange(context, Object.assign(stored, fields), 'Actualizó el contrato')

  const all = contractsOf(context.company, context.company.demo)
  const contract = { id: nextId('contrato', all), version: 0, history: [], ...fields }
  all.unshift(contract)
  return recordChange(context, contract, 'Creó el abono')
}

export default function addContractRoutes(demo: Demo) {
  demo.api.get('/invoicing/contracts', (c) => {
    const { customer, ...query } = c.req.query()
    const own = visibleContracts(invoicingContext(demo, c)).filter(
      ({ base }) => !customer || base.customer.id === customer,
    )
    const { rows, pages } = pageOf(own.map(contractSummary), query, {
      search: (one) => [one.name, one.customer, one.reference],
      size: 20,
    })
    return c.json({ items: rows, pages })
  })

  demo.api.get('/invoicing/contracts/:id', (c) => {
    const context = invoicingContext(demo, c)
    return c.json(contractDetail(context, findContract(context, c.req.param('id')), c.req.query()))
  })

  demo.api.post('/invoicing/contracts', async (c) => {
    const context = invoicingContext(demo, c, 'editar_datos', 'automatizar')
    const sent = await parseBody(c)
    requireConfirmation(sent)
    return c.json(runOnce(context.session.organization, sent.requestKey, () => saveContract(context, sent)))
  })

  demo.api.post('/invoicing/contracts/:id/:action', async (c) => {
    const context = invoicingContext(demo, c, 'editar_datos', 'automatizar')
    const sent = await parseBody(c)
    const contract = findContract(context, c.req.param('id'))
    const step = STEPS[c.req.param('action')]
    if (!step?.to) rejectRequest(404, 'No conocemos esa acción.')
    if (step.to === 'active' && contract.autoEmit) requirePermission(context.session, 'emitir_facturas')
    requireConfirmation(sent)
    requireCurrentVersion(contract, sent.revision)
    if (!step.from.includes(contract.state))
      rejectRequest(409, 'El contrato cambió y ya no se puede hacer eso. Actualizá la pantalla.')
    contract.state = step.to
    return c.json(recordChange(context, contract, step.historyText))
  })
}
