import type { Invoice as InvoiceView } from '#core/api/invoicing/invoiceRecords.ts'
import type {
  ContractState,
  ContractTerms,
  InvoiceSchedule,
  NewSchedule,
  RecurringContract,
} from '#core/api/invoicing/recurringRecords.ts'
import { addDays, addMonths, monthOf } from '#locale/calendar.ts'
import { administratorName } from '../../../accounts.ts'
import type { Company } from '../../../company/company.ts'
import { MONTHLY_INVOICES } from '../../../company/trade/seed/invoices.ts'
import { cyclicItem } from '../../../company/trade/seed/seed.ts'
import type { Invoice } from '../../../company/trade/transactions.ts'
import { isBilled, voucherType } from '../../../company/trade/vouchers.ts'
import { rejectRequest, statePerOwner } from '../../../demo.ts'
import type { InvoicingContext } from '../invoicingContext.ts'
import { invoiceView } from '../views.ts'

export type Contract = ContractTerms &
  Pick<RecurringContract, 'id' | 'history' | 'error'> & {
    state: ContractState
    version: number
    base: Invoice
    /** The base invoice as it was approved. A later change to that draft does not change the contract. */
    template: InvoiceView
  }

export type Schedule = Omit<InvoiceSchedule, 'autoSend' | 'hasRecipient'> &
  Pick<NewSchedule, 'frequency'> & { base: Invoice }

const oneMonthLater = (day: string) => `${addMonths(monthOf(day), 1)}${day.slice(7)}`

export const invoicesWithOrigin = ({ trade }: Pick<Company, 'trade'>, id: string) =>
  trade.invoices.filter(({ origin }) => origin?.id === id)

export function findBaseInvoice(context: InvoicingContext, id: unknown) {
  const invoice = context.invoice(id)
  if (voucherType(invoice.type)?.kind !== 'invoice' || invoice.state === 'cancelled') {
    rejectRequest(400, 'Elegí como base una factura que no esté descartada.')
  }
  return invoice.incomplete
    ? rejectRequest(400, 'Completá los precios de la factura antes de usarla como base.')
    : invoice
}

/** Returns the contracts or schedules that have billed every month, each with its latest invoice. */
const recurringBillingOf = (company: Company, kind: 'contract' | 'schedule') =>
  MONTHLY_INVOICES.filter((order) => order.kind === kind).map(({ id }) => {
    const documents = invoicesWithOrigin(company, id)
    const base = cyclicItem(documents, -1)
    return { id, base, startDate: cyclicItem(documents, 0).date, nextDate: oneMonthLater(base.date) }
  })

/**
 * Returns the latest invoice that was not made from a contract, a schedule, an order or a document, after skipping
 * `back` of them. Ignores today's invoices, which the user may have issued before opening this page.
 */
const findOneOffInvoice = ({ trade, seededOn }: Company, back: number, currency = 'ARS') =>
  cyclicItem(
    trade.invoices.filter(
      (invoice) =>
        isBilled(invoice) &&
        invoice.type === 1 &&
        !invoice.origin &&
        invoice.currency === currency &&
        invoice.date < seededOn,
    ),
    -1 - back,
  )

function seedContracts(company: Company): Contract[] {
  const names = ['Reposición mensual de insumos', 'Abono de embalaje', 'Abono de limpieza']
  const running = recurringBillingOf(company, 'contract').map((order, index) => ({
    ...order,
    name: cyclicItem(names, index),
    autoEmit: index < 2,
    notes: index ? '' : 'Entregar por la mañana, en el depósito.\nLos precios se revisan cada trimestre.',
  }))
  const idle = (name: string, state: ContractState, at: number, more: Partial<Contract>) => {
    const base = findOneOffInvoice(company, 40 + at)
    return {
      id: `contrato-${at}`,
      name,
      state,
      base,
      startDate: base.date,
      nextDate: addDays(company.seededOn, 9),
      ...more,
    }
  }
  const yesterday = addDays(company.seededOn, -1)
  return [
    ...running,
    idle('Provisión trimestral', 'paused', 4, { frequency: 'quarterly', autoEmit: true }),
    idle('Refuerzo de temporada', 'ended', 5, { endDate: yesterday }),
    idle('Entrega semanal', 'cancelled', 6, { frequency: 'weekly' }),
  ].map((terms, index) => ({
    state: 'active',
    frequency: 'monthly',
    period: 'source',
    endDate: null,
    notes: '',
    autoEmit: false,
    reference: `OC ${4120 + index * 37}`,
    version: 1,
    template: invoiceView(terms.base),
    history: [
      {
        action: 'Creó el abono',
        actor: administratorName(company.organization),
        at: `${terms.startDate}T13:00:00.000Z`,
      },
    ],
    ...terms,
  }))
}

function seedSchedules(company: Company): Schedule[] {
  const running = recurringBillingOf(company, 'schedule').map(({ id, base, nextDate }, index) => ({
    id,
    base,
    nextDate,
    active: true,
    autoEmit: index === 0,
    name: `Pedido mensual de ${base.customer.name}`,
  }))
  const base = findOneOffInvoice(company, 0, 'USD')
  const paused = {
    id: 'programada-3',
    base,
    nextDate: addDays(company.seededOn, 6),
    active: false,
    autoEmit: true,
    name: `Pedido en dólares de ${base.customer.name}`,
    lastError: 'ARCA no informó la cotización del dólar de esa fecha.',
  }
  return [...running, paused].map((schedule) => ({ ...schedule, frequency: 'monthly' }))
}

export const contractsOf = statePerOwner((company: Company) =>
  company.organization.sample ? seedContracts(company) : [],
)
export const schedulesOf = statePerOwner((company: Company) =>
  company.organization.sample ? seedSchedules(company) : [],
)
