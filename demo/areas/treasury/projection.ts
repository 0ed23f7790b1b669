import type { CashGrouping, TreasuryProjectionData } from '#core/api/treasuryRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { companyOf } from '../../company/company.ts'
import { balanceOf } from '../../company/money/calculations.ts'
import { type ExpectedCashFlow, listExpectedCashFlows } from '../../company/money/expectedCashFlows.ts'
import { sumOf } from '../../company/sums.ts'
import { formatVoucherNumber } from '../../company/trade/vouchers.ts'
import { rejectRequest } from '../../demo.ts'
import type { FilterableRecord, Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'

type Flow = { record: ExpectedCashFlow['record']; due: string; cents: number }

const MAX_LISTED_FLOWS = 5

function describeRecord({ record }: Flow): { what: string; counterparty: string; number: string | null } {
  switch (record.kind) {
    case 'invoice':
      return { what: 'Factura', counterparty: record.customer.name, number: formatVoucherNumber(record) }
    case 'order':
      return {
        what: 'Compra',
        counterparty: record.supplier.name,
        number: record.invoiceNumber ?? `Orden ${record.number}`,
      }
    case 'payment':
      return { what: 'Transferencia', counterparty: record.invoice.customer.name, number: null }
    case 'supplierPayment':
      return { what: 'Transferencia', counterparty: record.supplier.name, number: null }
    case 'bill':
      return { what: 'Gasto', counterparty: record.provider.name, number: record.number }
    case 'check':
      return {
        what: 'Cheque',
        counterparty: record.counterparty?.name ?? 'Sin titular',
        number: record.number && `Cheque ${record.number}`,
      }
    case 'settlement':
      return { what: 'Liquidación', counterparty: record.terminal.processor.name, number: record.number }
  }
}

function toProjectedMovement(flow: Flow) {
  const { what, counterparty } = describeRecord(flow)
  const tipo = flow.cents > 0 ? 'entrada' : 'salida'
  return { tipo, concepto: `${what} · ${counterparty}`, fecha: flow.due, valor: centsToUnits(Math.abs(flow.cents)) }
}

const sumFlows = (flows: Flow[]) => sumOf(flows, ({ cents }) => cents)
const filterIncome = (flows: Flow[]) => flows.filter(({ cents }) => cents > 0)
const filterExpenses = (flows: Flow[]) => flows.filter(({ cents }) => cents < 0)
const largestFlows = (flows: Flow[]) =>
  flows.toSorted((a, b) => Math.abs(b.cents) - Math.abs(a.cents)).slice(0, MAX_LISTED_FLOWS)
const sumIncomeAndExpenses = (flows: Flow[]) => ({
  entradas: centsToUnits(sumFlows(filterIncome(flows))),
  salidas: centsToUnits(-sumFlows(filterExpenses(flows))),
})

/**
 * Returns the expected cash from today to `horizonte` days ahead, both included. Overdue amounts are in no bucket,
 * because nobody knows when they will be paid.
 */
export function cashProjection(scope: Scope, horizonte: number, agrupar: CashGrouping): TreasuryProjectionData {
  const { today } = scope
  const company = companyOf(scope.session.organization, scope.demo)
  const isCounted = (record: FilterableRecord & { currency: string }) =>
    record.currency === 'ARS' && scope.matches(record)
  const accounts = company.money.accounts
    .filter(isCounted)
    .map((account) => ({ account, cents: balanceOf(company, account, today) }))
  const start = accounts.some(({ cents }) => cents !== null) ? sumOf(accounts, ({ cents }) => cents ?? 0) : null

  const hasta = addDays(today, horizonte)
  // If the user selects a bank, leave out invoices and orders. They belong to no bank, and would count in the balance
  // of every bank.
  const isChosen = ({ kind }: Flow['record']) => !scope.platform || (kind !== 'invoice' && kind !== 'order')
  const expected = listExpectedCashFlows(company, today).filter(({ record }) => isCounted(record) && isChosen(record))
  const flows = expected
    .filter((flow): flow is Flow => flow.due !== null && flow.cents !== null)
    .sort((a, b) => a.due.localeCompare(b.due))
  const between = (from: string, to: string) => flows.filter(({ due }) => from <= due && due <= to)
  const balanceOn = (day: string) => (start === null ? null : centsToUnits(start + sumFlows(between(today, day))))
  const coming = between(today, hasta)
  const overdue = filterExpenses(flows).filter(({ due }) => due < today)
  const uncollected = sumFlows(filterIncome(flows).filter(({ due }) => due < today))
  const incompleteCount = expected.length - flows.length

  const days = Array.from({ length: horizonte + 1 }, (_, offset) => addDays(today, offset))
  const length = agrupar === 'semana' ? 7 : 1
  const tramos = days.flatMap((desde, index) => {
    if (index % length) return []
    const last = days[index + length - 1] ?? hasta
    const own = between(desde, last)
    return {
      desde,
      hasta: last,
      ...sumIncomeAndExpenses(own),
      neto: centsToUnits(sumFlows(own)),
      saldo: balanceOn(last),
      movimientos: own.map(toProjectedMovement),
    }
  })

  return {
    horizonte,
    agrupar,
    hasta,
    tramos,
    ...sumIncomeAndExpenses(coming),
    saldo_inicial: centsToUnits(start),
    saldo_final: balanceOn(hasta),
    flujo_neto: centsToUnits(sumFlows(coming)),
    primer_saldo_negativo: days.find((day) => (balanceOn(day) ?? 0) < 0) ?? null,
    saldos: accounts.map(({ account, cents }) => ({
      banco: account.bank,
      cuenta: account.name,
      fecha: account.reportedUntil,
      saldo: centsToUnits(cents),
    })),
    mayores_entradas: largestFlows(filterIncome(coming)).map(toProjectedMovement),
    mayores_salidas: largestFlows(filterExpenses(coming)).map(toProjectedMovement),
    vencido_sin_pagar: { cantidad: overdue.length, importe: centsToUnits(-sumFlows(overdue)) },
    vencidas_lista: overdue.map((flow) => {
      const { counterparty, number } = describeRecord(flow)
      return {
        vencimiento: flow.due,
        plataforma_nombre: counterparty,
        numero: number,
        importe: centsToUnits(-flow.cents),
      }
    }),
    avisos: [
      ...accounts.filter(({ cents }) => cents === null).map(({ account }) => `${account.bank} no informó su saldo.`),
      ...(uncollected
        ? [
            `Este cálculo no incluye ${formatMoney(centsToUnits(uncollected), 'ARS')} de facturas y cheques vencidos que todavía no cobraste.`,
          ]
        : []),
      ...(incompleteCount
        ? [
            `Este cálculo no incluye ${incompleteCount} ${incompleteCount === 1 ? 'comprobante' : 'comprobantes'} sin fecha o sin importe.`,
          ]
        : []),
    ],
  }
}

/** Returns the projection for a request or for a widget's source, whose values have not been checked yet. */
export function requestedProjection(scope: Scope, { horizonte = 30, agrupar = 'dia' }: Record<string, unknown>) {
  if (![30, 60, 90].includes(Number(horizonte))) rejectRequest(400, 'Elegí 30, 60 o 90 días.')
  if (agrupar !== 'dia' && agrupar !== 'semana') return rejectRequest(400, 'Se puede agrupar por día o por semana.')
  return { caja: cashProjection(scope, Number(horizonte), agrupar) }
}
