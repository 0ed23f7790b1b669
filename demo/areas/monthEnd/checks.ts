/*
 * Finds what a company should look at before it closes a month. Each area has a function that
 * reads the company's records, groups the findings and gives each group to `toExceptions`, which
 * merges it into a single exception. `AREAS` ties these functions to a page and a permission, and
 * `decisionsOf` runs those the user may see and adds the stored decisions. Findings are not stored
 * here, so a solved problem disappears with the next run.
 */
import type { Permission } from '#core/api/sessionRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { pluralize } from '../../agent/recordsForQuestion.ts'
import type { Company } from '../../company/company.ts'
import { postingsOf } from '../../company/journal/postings.ts'
import { isPosted } from '../../company/journal/postMissingEntries.ts'
import { payoutCents } from '../../company/money/calculations.ts'
import { sumOf } from '../../company/sums.ts'
import { isBelowMinimum, isBillPaid, owedCentsPerInvoice, owedCentsPerOrder } from '../../company/trade/calculations.ts'
import type { BusinessRecord } from '../../company/trade/records.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { createBankStatusLookup } from '../cardReconciliation/matches.ts'
import { shiftsOf } from '../counter/seed.ts'
import { uninvoicedDebts } from '../counter/till.ts'

type Severity = 'alerta' | 'atencion' | 'info'

/**
 * `id` is fixed for each check, and a user's decision finds its exception by it, so it must be
 * unique across all areas. `cents` is null if there is no amount to show, and without a `path` the
 * exception leads to the page of its area.
 */
export type Exception = {
  id: string
  severity: Severity
  title: string
  advice: string
  cents: number | null
  path?: string
}

type Rule<Found> = Pick<Exception, 'advice' | 'path'> & {
  /** The text for one finding, and for several. */
  names: [string, string]
  /**
   * Without this function the exception has no amount. A null for one finding counts as zero in
   * the sum.
   */
  centsOf?: (found: Found) => number | null
}

/**
 * Returns one exception for all findings of a check, or an empty list without findings. If a finding is in dollars, the
 * exception has no amount, because the month-end close shows only pesos.
 */
function toExceptions<Found extends object>(
  id: string,
  severity: Severity,
  findings: Found[],
  { names, centsOf, ...rule }: Rule<Found>,
): Exception[] {
  // An empty group has to stop here: `every` is true for an empty list, and the result would be an
  // exception about nothing.
  if (!findings.length) return []
  // A finding without a `currency` field also fails this test. Two findings in pesos and one in
  // dollars give null, not the sum of the two.
  const inPesos = findings.every((finding) => (finding as Partial<BusinessRecord>).currency === 'ARS')
  const cents = centsOf && inPesos ? sumOf(findings, (finding) => centsOf(finding) ?? 0) : null
  // The count is part of the title, and title and amount are part of the key of a decision. A
  // change in either one makes the exception pending again. `rule` now holds just `advice` and
  // `path`.
  return [{ id, severity, title: pluralize(findings.length, ...names), cents, ...rule }]
}

function checkInvoices(company: Company, { matches, today }: Scope) {
  const { trade, demo } = company
  const own = trade.invoices.filter((invoice) => matches(invoice) && invoice.mode === 'production')
  // The map serves twice: its keys are the invoices to test for their due date, and its values are
  // the amounts. Lookups work because the filtered lists hold the same invoice objects as the
  // keys.
  const owed = owedCentsPerInvoice(own)
  // An invoice due today is not overdue yet.
  const overdue = [...owed.keys()].filter(({ due }) => due < today)
  const uninvoiced = uninvoicedDebts(shiftsOf(company, demo))
  // The set names a customer once, however many sales they have: sales to A, B and A read 'A y B'.
  const debtors = new Intl.ListFormat('es').format(new Set(uninvoiced.map(({ customer }) => customer)))
  return [
    ...toExceptions(
      'sin-cae',
      'alerta',
      own.filter(({ state }) => state === 'rejected' || state === 'review'),
      {
        names: ['comprobante sin autorizar', 'comprobantes sin autorizar'],
        advice: 'ARCA no dio el CAE: revisá el motivo antes de declarar las ventas.',
        centsOf: ({ totalCents }) => totalCents,
      },
    ),
    ...toExceptions('sin-facturar', 'atencion', uninvoiced, {
      names: ['venta en cuenta corriente sin factura', 'ventas en cuenta corriente sin factura'],
      advice: `Facturá para que la deuda de ${debtors} figure en su cuenta corriente. Las ventas de otros turnos se ven cuando tu caja no tiene un turno abierto.`,
      centsOf: ({ cents }) => cents,
      path: '/pos',
    }),
    ...toExceptions(
      'vencidas',
      'atencion',
      overdue.filter(({ currency }) => currency === 'ARS'),
      {
        names: ['factura vencida en pesos', 'facturas vencidas en pesos'],
        advice: 'Reclamá el pago o registrá los cobros que falten.',
        // Counts the amount still owed, so a partial payment of 100 cents lowers the exception by
        // 100.
        centsOf: (invoice) => owed.get(invoice) ?? 0,
      },
    ),
    ...toExceptions(
      'vencidas-usd',
      'atencion',
      overdue.filter(({ currency }) => currency !== 'ARS'),
      {
        names: ['factura vencida en dólares', 'facturas vencidas en dólares'],
        advice: 'Su saldo se valúa al tipo de cambio del cierre.',
      },
    ),
  ]
}

function checkCollections({ trade, money }: Company, scope: Scope) {
  const statusOf = createBankStatusLookup(scope)
  const late = money.settlements.filter(
    (settlement) => scope.matches(settlement) && statusOf(settlement) === 'atrasada',
  )
  const checks = trade.checks.filter((check) => scope.matches(check) && check.direction === 'recibido')
  // A check without a date cannot be late. Inside the callback `due` is the date of the check,
  // while outside it is the list of late ones.
  const due = checks.filter(({ state, due }) => ['activo', 'pendiente'].includes(state) && due && due < scope.today)
  return [
    ...toExceptions('liquidaciones', 'alerta', late, {
      names: ['liquidación sin acreditar', 'liquidaciones sin acreditar'],
      advice: 'Pasó la fecha de pago y el banco no informó el depósito.',
      centsOf: payoutCents,
      path: '/conciliacion',
    }),
    ...toExceptions('cheques', 'atencion', due, {
      names: ['cheque vencido sin cobrar', 'cheques vencidos sin cobrar'],
      advice: 'Un cheque se puede depositar hasta 30 días después de su fecha de pago.',
      centsOf: ({ cents }) => cents,
      path: '/s/cheques',
    }),
  ]
}

function checkBanks({ money }: Company, { matches, today }: Scope) {
  const unknown = money.movements.filter((movement) => !movement.source && matches(movement))
  // An account that never reported gets an empty text, which sorts before any date, so it counts
  // as silent. If today is 2026-06-18 the limit is 2026-06-11: an account reported until that day
  // passes, one reported until the 10th does not.
  const silent = money.accounts.filter(
    (account) => matches(account) && (account.reportedUntil ?? '') < addDays(today, -7),
  )
  return [
    ...toExceptions('extractos', 'alerta', silent, {
      names: ['cuenta sin extracto reciente', 'cuentas sin extracto reciente'],
      advice: `Sin movimientos informados en la última semana: ${silent.map(({ name }) => name).join(', ')}.`,
    }),
    ...toExceptions('movimientos', 'atencion', unknown, {
      names: ['movimiento sin identificar', 'movimientos sin identificar'],
      advice: 'Figuran en el banco y no tienen comprobante.',
      centsOf: ({ cents }) => cents,
    }),
  ]
}

function checkPayments({ trade }: Company, { matches, today }: Scope) {
  const owed = owedCentsPerOrder(trade)
  // Shared by orders and bills. A record without a due date takes today's, which is not before
  // today, so it is never late.
  const isLate = (record: BusinessRecord & { due: string | null }) =>
    matches(record) && record.currency === 'ARS' && (record.due ?? today) < today
  return [
    ...toExceptions('compras', 'atencion', [...owed.keys()].filter(isLate), {
      names: ['compra vencida en pesos', 'compras vencidas en pesos'],
      advice: 'Prepará las órdenes de pago o acordá un nuevo plazo.',
      // Uses the open balance of the order, because part of it may be paid.
      centsOf: (order) => owed.get(order) ?? 0,
    }),
    ...toExceptions(
      'gastos',
      'atencion',
      trade.bills.filter((bill) => isLate(bill) && !isBillPaid(bill)),
      {
        names: ['gasto vencido en pesos', 'gastos vencidos en pesos'],
        advice: 'Si ya pagaste alguno por otro medio, marcalo como pagado.',
        // Bills count in full, since the filter has already removed the paid ones.
        centsOf: ({ totalCents }) => totalCents,
        path: '/s/vencimientos',
      },
    ),
  ]
}

function checkBooks(company: Company, { matches }: Scope) {
  const { chart, entries } = company.journal
  // The chart has many accounts for each company, so the set reduces them to distinct ids.
  // `matches` expects a record, hence the object around the id.
  const companyIds = [...new Set(chart.map((account) => account.company))].filter((id) => matches({ company: id }))
  // Compares by key the postings that the operations call for with those the journal already has.
  const unposted = companyIds
    .flatMap((id) => postingsOf(company, id))
    .filter(({ key }) => !isPosted(company.journal, key))
  return [
    ...toExceptions(
      'borradores',
      'alerta',
      entries.filter((entry) => entry.state === 'borrador' && matches(entry)),
      {
        names: ['asiento en borrador', 'asientos en borrador'],
        advice: 'Un borrador no cuenta en el balance: contabilizalo o descartalo.',
        // Adds up the debit side alone. An entry with 100 in debit and 100 in credit counts as
        // 100, where both sides would give 200.
        centsOf: ({ lines }) => sumOf(lines, ({ debitCents }) => debitCents),
      },
    ),
    ...toExceptions('sin-asiento', 'atencion', unposted, {
      names: ['operación sin asiento', 'operaciones sin asiento'],
      advice: 'En Libros, usá «Contabilizar período».',
    }),
  ]
}

/**
 * Has no `centsOf`, so its amount is null, and 'info' places it after the alerts and warnings in
 * the sorted list.
 */
const checkStock = ({ trade }: Company) =>
  toExceptions(
    'bajo-minimo',
    'info',
    trade.products.filter((product) => isBelowMinimum(trade, product)),
    {
      names: ['producto bajo el mínimo', 'productos bajo el mínimo'],
      advice: 'No impide el cierre, pero conviene reponer.',
    },
  )

/**
 * `needs` decides whether the check runs at all: for a user without that permission the area
 * yields no exceptions.
 */
type Area = {
  id: string
  title: string
  path: string
  needs: Permission
  check: (company: Company, scope: Scope) => Exception[]
}

/**
 * The order is visible to the user. Decisions are sorted by severity with a stable sort, so those
 * of equal severity stay in the order of this list.
 */
export const AREAS: Area[] = [
  { id: 'facturas', title: 'Facturas', path: '/facturacion', needs: 'ver_facturacion', check: checkInvoices },
  {
    id: 'cobros',
    title: 'Cobros',
    path: '/s/tesoreria?vista=Cobros',
    needs: 'ver_conciliacion',
    check: checkCollections,
  },
  { id: 'bancos', title: 'Bancos', path: '/bancos/cuentas', needs: 'ver_conciliacion', check: checkBanks },
  { id: 'pagos', title: 'Pagos', path: '/compras', needs: 'ver_facturacion', check: checkPayments },
  { id: 'contabilidad', title: 'Libros', path: '/libros', needs: 'ver_contabilidad', check: checkBooks },
  { id: 'stock', title: 'Stock', path: '/stock', needs: 'ver_facturacion', check: checkStock },
]
