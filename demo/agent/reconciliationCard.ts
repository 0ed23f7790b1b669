// A bank's movements beside the papers that explain them, as the reconciliation card reads it.
import { monthOf } from '#locale/calendar.ts'
import { formatDateRange } from '#locale/formatDates.ts'
import { covers, runsOf } from '../areas/reconciliation/runs.ts'
import { hasReported } from '../company/money/bankAccounts.ts'
import { bankStatus, payoutCents } from '../company/money/readings.ts'
import type { BankAccount, BankMovement, MovementSource } from '../company/money/records.ts'
import { sumOf } from '../company/sums.ts'
import { voucherNumber } from '../company/trade/vouchers.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { booksOf, money, ranked } from './books.ts'
import { type Period, within } from './periods.ts'
import type { Ask } from './script.ts'

const LISTED = 5

const CONCEPTS: Record<MovementSource['kind'], string> = {
  payment: 'Cobros de facturas',
  settlement: 'Liquidaciones de tarjetas',
  check: 'Cheques',
  supplierPayment: 'Pagos a proveedores',
  bill: 'Servicios y gastos',
  wage: 'Sueldos y cargas sociales',
  vat: 'Pagos de IVA',
  charge: 'Impuestos y gastos bancarios',
  sweep: 'Fondo común de inversión',
}

type Line = { date: string; description: string; cents: number | null }

/** The papers whose two sides are worth a look: a settlement and a payment. */
function lineOf(paper: MovementSource): Line | undefined {
  const { date } = paper
  if (paper.kind === 'settlement') {
    return {
      date,
      description: `Liquidación ${paper.number} de ${paper.terminal.processor.name}`,
      cents: payoutCents(paper),
    }
  }
  if (paper.kind === 'payment') {
    return {
      date,
      description: `Cobro de la factura ${voucherNumber(paper.invoice)} a ${paper.invoice.customer.name}`,
      cents: paper.cents,
    }
  }
  if (paper.kind === 'supplierPayment')
    return { date, description: `Pago a ${paper.supplier.name}`, cents: -paper.cents }
}

const sizeOf = (lines: Line[]) => sumOf(lines, ({ cents }) => Math.abs(cents ?? 0))
const shown = ({ date, description, cents }: Line) => ({
  fecha: date,
  principal: description,
  importe: cents === null ? 'Sin importe' : money(cents),
})
const largest = (lines: Line[]) =>
  lines
    .toSorted((a, b) => sizeOf([b]) - sizeOf([a]))
    .slice(0, LISTED)
    .map(shown)

/** Papers of the period that these accounts should have reported by now. */
function missingInBank(ask: Ask, accounts: BankAccount[], period: Period): Line[] {
  const { company, known, trade } = booksOf(ask)
  const transfers = known([...trade.payments.filter(({ voided }) => !voided), ...trade.supplierPayments]).filter(
    ({ account, method, bankedOn, date }) =>
      method === 'transferencia' && !bankedOn && accounts.some((one) => one.id === account && hasReported(one, date)),
  )
  const payouts = known(company.money.settlements).filter(
    (one) => accounts.includes(one.terminal.account) && bankStatus(one, ask.today) === 'atrasada',
  )
  return [...transfers, ...payouts].filter(({ date }) => within(period, date)).flatMap((paper) => lineOf(paper) ?? [])
}

export function reconciliationCard(ask: Ask, accounts: BankAccount[], moved: BankMovement[], period: Period) {
  const matched = moved.flatMap((movement) => (movement.source ? { ...movement, source: movement.source } : []))
  const loose = moved.filter(({ source }) => !source)
  const missing = missingInBank(ask, accounts, period)
  const kinds = ranked(
    matched,
    ({ source }) => CONCEPTS[source.kind],
    ({ length }) => length,
  )
  const share = Math.floor((100 * sizeOf(matched)) / (sizeOf(moved) || 1))
  const alone = (line: Line) => ({ cantidad: 1, movimientos: [shown(line)] })
  const tarjeta = {
    titulo: 'Conciliación bancaria',
    periodo: { texto: formatDateRange(period.desde, period.hasta) },
    nombre_a: [...new Set(accounts.map(({ bank }) => bank))].join(', '),
    rol_a: 'Extracto',
    nombre_b: 'los comprobantes de la empresa',
    rol_b: 'Comprobantes',
    propuestos: false,
    coincidencias: matched.length,
    a: {
      total: moved.length,
      con_pareja: matched.length,
      sin_pareja: loose.length,
      // A loose movement may have no amount, and is open all the same.
      pct_importe: Math.min(share, loose.length ? 99 : 100),
      importe_con_pareja: money(sizeOf(matched)),
      importe_total: money(sizeOf(moved)),
      importe_falta: money(sizeOf(loose)),
    },
    b: { total: matched.length + missing.length, con_pareja: matched.length, sin_pareja: missing.length },
    sin_pareja: { a: largest(loose), b: largest(missing) },
    tipos: kinds.map(({ key, members }) => ({ texto: key, cantidad: members.length })),
    ejemplos: kinds.flatMap(({ key, members: [first] }) => {
      const paper = first && lineOf(first.source)
      return paper ? { motivo: key, a: alone(first), b: alone(paper) } : []
    }),
    por_mes: [...Map.groupBy(moved, ({ date }) => monthOf(date))].map(([mes, members]) => {
      const sin_pareja = members.filter(({ source }) => !source).length
      return { mes, con_pareja: members.length - sin_pareja, sin_pareja }
    }),
  }
  const run = runsOf(scopeOf(ask.demo, ask.session)).find(
    (one) => accounts.some((account) => account === one.account) && covers(one, period.hasta),
  )
  return { card: 'conciliacion', tarjeta, corrida: run?.entry.id }
}
