import { asNumber, asRecord } from '#base/values.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import type { WidgetSource } from '#core/api/widgetRecords.ts'
import { type Company, companyOf } from '../company/company.ts'
import { isFinancedOrPromoted } from '../company/money/calculations.ts'
import { DEDUCTIONS } from '../company/money/concepts.ts'
import type { CardSale, Deduction, Settlement } from '../company/money/records.ts'
import { sumOf } from '../company/sums.ts'
import {
  billedCents,
  isBillPaid,
  isPlacedOrder,
  owedCentsPerInvoice,
  owedCentsPerOrder,
} from '../company/trade/calculations.ts'
import type { BusinessRecord, Store } from '../company/trade/records.ts'
import type { Bill, Check, Invoice, Order } from '../company/trade/transactions.ts'
import { amountSignOf, formatVoucherNumber, isBilled } from '../company/trade/vouchers.ts'
import { rejectRequest } from '../demo.ts'
import { pageOf } from '../routes/pageOf.ts'
import type { FilterableRecord, Scope } from '../routes/scopeOf.ts'
import { centsToUnits } from '../routes/units.ts'

/**
 * A record in the form that charts, figures and tables use, whatever its kind. Amounts are cents, or null if the record
 * has none.
 */
export type Fact = {
  record: BusinessRecord & FilterableRecord
  bruto: number | null
  neto: number | null
  /** The cost of a tax or a promotion. */
  costo?: number
  number: string | null
  /** The customer, the provider or the concept. */
  subject: string | null
  platform?: { id: string; name: string }
  store?: Store | null
  card?: string
  /** The customer's province. Other facts use the province of their store. */
  province?: string | null
  due?: string | null
  /** What is still owed; null for an unpaid record without an amount. */
  open?: number | null
  deduction?: Deduction
}

const terminalFields = ({ terminal: { processor, store, card } }: CardSale | Settlement) => ({
  platform: { id: processor.platform, name: processor.name },
  store,
  card,
})

export const factFromSale = (sale: CardSale): Fact => {
  const costo = sale.financingCents + sale.financingVatCents + (sale.campaignCents ?? 0)
  const bruto = sale.grossCents
  return {
    ...terminalFields(sale),
    record: sale,
    bruto,
    neto: bruto - costo,
    costo,
    number: sale.coupon,
    subject: sale.terminal.card,
  }
}

export const factFromSettlement = (record: Settlement): Fact => ({
  ...terminalFields(record),
  record,
  bruto: record.grossCents,
  neto: record.netCents,
  number: record.number,
  subject: record.terminal.card,
})

const factFromInvoice = (record: Invoice, open = 0): Fact => ({
  record,
  bruto: billedCents(record),
  neto: amountSignOf(record) * record.netCents,
  number: formatVoucherNumber(record),
  subject: record.customer.name,
  province: record.customer.province || null,
  store: record.store,
  due: record.due,
  open,
})

export const factFromBill = (record: Bill): Fact => ({
  record,
  bruto: record.totalCents,
  neto: record.totalCents,
  number: record.number,
  subject: record.provider.name,
  platform: record.provider,
  store: record.store,
  due: record.due,
  open: isBillPaid(record) ? 0 : record.totalCents,
})

const factFromOrder = (record: Order, open = 0): Fact => ({
  record,
  bruto: record.totalCents,
  neto: record.netCents,
  number: `OC #${record.number}`,
  subject: record.supplier.name,
  due: record.due,
  open,
})

/** Nothing is owed for a check that was paid or that bounced. */
export function factFromCheck(record: Check, { money }: Company): Fact {
  const { cents, number, counterparty, due, state } = record
  const account = money.accounts.find(({ id }) => id === record.account)
  const platform = account && { id: account.platform, name: account.bank }
  const open = state === 'activo' || state === 'pendiente' ? cents : 0
  return { record, bruto: cents, neto: cents, number, subject: counterparty?.name ?? null, platform, due, open }
}

/** Returns the group of a deduction and its name. A group has the same color in every chart. */
export function familyOf({ code, category }: Deduction): [family: string, name: string] {
  if (code === 'arancel') return ['comision', 'Comisiones (arancel)']
  if (code === 'retencion_iibb') return ['iibb', 'Ingresos Brutos']
  if (code === 'retencion_ganancias') return ['ganancias', 'Ganancias']
  return category === 'iva' || category === 'percepciones' ? ['iva', 'IVA'] : ['financiero', 'Costo financiero']
}

function deductionFacts(settlement: Settlement, { alcance = 'impuestos', familia }: WidgetSource): Fact[] {
  return settlement.deductions.flatMap((deduction) => {
    const [family] = familyOf(deduction)
    const kind = ['comision', 'financiero'].includes(family) ? 'descuentos' : 'impuestos'
    if (familia ? familia !== family : alcance !== 'todo' && alcance !== kind) return []
    return {
      ...factFromSettlement(settlement),
      costo: deduction.cents,
      subject: DEDUCTIONS[deduction.code].name,
      deduction,
    }
  })
}

type Keep = (record: BusinessRecord & FilterableRecord) => boolean
type Origin = { needs: Permission; facts(company: Company, keep: Keep, source: WidgetSource): Fact[] }

const ORIGINS: Record<string, Origin> = {
  ventas: { needs: 'ver_facturacion', facts: ({ money }, keep) => money.cardSales.filter(keep).map(factFromSale) },
  promociones: {
    needs: 'ver_facturacion',
    facts: ({ money }, keep) => money.cardSales.filter(keep).filter(isFinancedOrPromoted).map(factFromSale),
  },
  liquidaciones: {
    needs: 'ver_facturacion',
    facts: ({ money }, keep) => money.settlements.filter(keep).map(factFromSettlement),
  },
  impuestos: {
    needs: 'ver_impuestos',
    facts: ({ money }, keep, source) =>
      money.settlements.filter(keep).flatMap((settlement) => deductionFacts(settlement, source)),
  },
  facturacion: {
    needs: 'ver_facturacion',
    facts({ trade }, keep) {
      const owed = owedCentsPerInvoice(trade.invoices)
      return trade.invoices
        .filter((invoice) => isBilled(invoice) && keep(invoice))
        .map((invoice) => factFromInvoice(invoice, owed.get(invoice)))
    },
  },
  facturas: { needs: 'ver_facturacion', facts: ({ trade }, keep) => trade.bills.filter(keep).map(factFromBill) },
  compras: {
    needs: 'ver_facturacion',
    facts({ trade }, keep) {
      const owed = owedCentsPerOrder(trade)
      const placed = trade.orders.filter(isPlacedOrder)
      return placed.filter(keep).map((order) => factFromOrder(order, owed.get(order)))
    },
  },
  cheques: {
    needs: 'ver_conciliacion',
    facts: (company, keep) => company.trade.checks.filter(keep).map((check) => factFromCheck(check, company)),
  },
  movimientos: {
    needs: 'ver_conciliacion',
    facts: ({ money }, keep) =>
      money.movements.filter(keep).map((record) => {
        const { cents, reference, description, account } = record
        const platform = { id: account.platform, name: account.bank }
        return { record, bruto: cents, neto: cents, number: reference, subject: description, platform }
      }),
  },
}

/**
 * Returns which records a source shows: `facturas` are bills for services and other expenses, `compras` are orders of
 * goods, and `facturacion` are the company's own invoices.
 */
export const originOf = (source?: WidgetSource) => source?.origen ?? source?.entidad ?? 'liquidaciones'

/** Returns the permission to see the records of an origin, or undefined if there is no such origin. */
export const permissionForOrigin = (origin: string) => ORIGINS[origin]?.needs

const findOrigin = (source?: WidgetSource) =>
  ORIGINS[originOf(source)] ?? rejectRequest(404, 'El servidor de demostración no tiene esos datos.')

export const permissionForWidget = ({ fuente }: WidgetRecord) => findOrigin(fuente).needs

/** Returns the facts that match the scope's period and search, in the currency of the source. */
export function findFacts(scope: Scope, source: WidgetSource = {}): Fact[] {
  const currency = source.moneda ?? 'ARS'
  const keep: Keep = (record) => record.currency === currency && scope.matchesInPeriod(record)
  // If a widget is filtered by Payway, leave out invoices, which have no platform. The scope alone would let them pass.
  const hasFilteredFields = ({ platform, store, card }: Fact) =>
    (platform || !scope.platform) && (store || !scope.store) && (card || !scope.card)
  const company = companyOf(scope.session.organization, scope.demo)
  const facts = findOrigin(source).facts(company, keep, source).filter(hasFilteredFields)
  const search = (fact: Fact) => [fact.number, fact.subject, fact.store?.name, fact.platform?.name]
  return pageOf(facts, { buscar: scope.filters.buscar }, { search }).matching
}

export function centsOf(fact: Fact, { metrica, origen }: WidgetSource): number | null {
  if (origen === 'impuestos' || (origen === 'promociones' && metrica !== 'monto')) return fact.costo ?? null
  return metrica === 'bruto' || metrica === 'monto' ? fact.bruto : fact.neto
}

/** Returns the sum or count that the source asks for, in currency units. Null if none of the facts has an amount. */
export function computeFigure(facts: Fact[], source: WidgetSource = {}) {
  const cantidad = facts.length
  if (source.metrica === 'cantidad') return { valor: cantidad, cantidad, sin_dato: 0 }
  const known = facts.flatMap((fact) => centsOf(fact, source) ?? [])
  const valor = cantidad && !known.length ? null : centsToUnits(sumOf(known, (cents) => cents))
  return { valor, cantidad, sin_dato: cantidad - known.length }
}

/** Returns the budget of a month in pesos: the sum of the source's `mensual` for the legal companies in the scope. */
export function monthlyBudget({ session, matches }: Scope, source: unknown) {
  const { mensual } = asRecord(source)
  const shown = session.organization.companies.filter(({ id }) => matches({ company: id }))
  return sumOf(shown, ({ id }) => asNumber(asRecord(mensual)[id]) ?? 0)
}

export const relativeChange = (now: number | null, before: number | null) =>
  now === null || !before ? null : (now - before) / Math.abs(before)
