/*
 * Builds the statement of one account: its counterparty, its open debts and its movements with a
 * running balance. `accountStatement` picks the account from the request filters, and
 * `statementMovements` turns debts and payments into signed lines, sorts them and adds them up.
 * Calculations stay in cents, and amounts become units only in the returned object.
 */
import { hasPermission } from '#core/access.ts'
import type { AccountStatement } from '#core/api/currentAccountRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import { settledCents } from '../../company/trade/calculations.ts'
import type { Payment, PaymentMethod, SupplierPayment } from '../../company/trade/transactions.ts'
import { formatVoucherNumber, voucherType } from '../../company/trade/vouchers.ts'
import { rejectRequest } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { type Account, chargedCents, currentAccountsOf, type Debt, overdueCents, taxIdOf } from './accounts.ts'

export const PAYMENT_METHOD_NAMES: Record<PaymentMethod, string> = {
  transferencia: 'Transferencia',
  efectivo: 'Efectivo',
  cheque: 'Cheque',
  mercadopago: 'Mercado Pago',
  otro: 'Otro medio',
}

/** `cents` is the change to the balance. */
type Line = {
  id: string
  fecha: string
  comprobante: string
  detalle: string
  /**
   * Null for payments and for debts with nothing open; 0 for an open debt that is not yet late.
   */
  dias_atraso: number | null
  cents: number
}

const kindLabel = (debt: Debt) => (debt.kind === 'order' ? 'OC' : (voucherType(debt.type)?.name ?? 'Comprobante'))
const numberLabel = (debt: Debt) => (debt.kind === 'order' ? `#${debt.number}` : formatVoucherNumber(debt))
const debtLabel = (debt: Debt) => `${kindLabel(debt)} ${numberLabel(debt)}`
/**
 * A debt due on 10 June is 8 days late on 18 June. One due on 20 June gives 0, not a negative
 * number.
 */
const daysLate = (debt: Debt, today: string) => Math.max(0, daysBetween(debt.due, today))

function debtLine(debt: Debt, dias_atraso: number | null): Line {
  // An invoice that has an associated one is described by the document it corrects; other debts
  // show the description of their first line.
  const corrected = debt.kind === 'invoice' && debt.associated
  return {
    id: debt.id,
    fecha: debt.date,
    comprobante: debtLabel(debt),
    cents: chargedCents(debt),
    detalle: corrected ? `Corrige ${debtLabel(corrected)}` : (debt.lines[0]?.description ?? ''),
    dias_atraso,
  }
}

function paymentLine(payment: Payment | SupplierPayment): Line {
  // `debt` is empty for a payment that names no invoice or order, and the line is then called
  // 'Pago a cuenta'.
  const [label, debt] = payment.kind === 'payment' ? ['Cobro', payment.invoice] : ['Pago', payment.order]
  // The balance falls by the settled amount, not by the money paid. With 9000 cents paid and 10000
  // settled, the line credits 10000 and mentions the withholdings; with equal amounts this is
  // false and is filtered out below.
  const withheld = settledCents(payment) > payment.cents && 'incluye retenciones'
  return {
    id: payment.id,
    fecha: payment.date,
    dias_atraso: null,
    cents: -settledCents(payment),
    comprobante: debt ? `${label} de ${debtLabel(debt)}` : 'Pago a cuenta',
    detalle: [PAYMENT_METHOD_NAMES[payment.method], payment.reference, withheld].filter(Boolean).join(' · '),
  }
}

/** Returns the movements, newest first. The running balance of the first one is the account's current balance. */
function statementMovements({ debts, payments, owed }: Account, today: string) {
  // Membership goes by object identity, so `owed` must refer to the same debt objects as `debts`.
  const open = new Set(owed.map(({ debt }) => debt))
  const lines = [
    ...debts.map((debt) => debtLine(debt, open.has(debt) ? daysLate(debt, today) : null)),
    ...payments.map(paymentLine),
  ]
  // The sort is stable and debts were added before payments, so on one day a debt is counted
  // before a payment.
  lines.sort((a, b) => a.fecha.localeCompare(b.fecha))
  let running = 0
  // The sum has to run from the oldest line, and the order is reversed only afterwards. A debt of
  // 1000 and a payment of 400 give 1000 and 600, and the result starts with 600.
  return lines
    .map(({ cents, ...line }) => {
      running += cents
      return {
        ...line,
        debe: centsToUnits(Math.max(0, cents)),
        haber: centsToUnits(Math.max(0, -cents)),
        saldo_acumulado: centsToUnits(running),
      }
    })
    .reverse()
}

/**
 * An account is identified by counterparty and currency together. A request without a currency
 * means ARS, and one that matches no account is rejected with a 404.
 */
export function accountStatement(scope: Scope): AccountStatement {
  const { today, filters, session } = scope
  const account =
    currentAccountsOf(scope).find(
      ({ counterparty, currency }) => counterparty.id === filters.id && currency === (filters.moneda || 'ARS'),
    ) ?? rejectRequest(404, 'No encontramos esa cuenta corriente.')
  const { counterparty, currency, balance, owed } = account
  return {
    contraparte: {
      nombre: counterparty.name,
      cuit: taxIdOf(account),
      email: counterparty.email || null,
      telefono: counterparty.phone || null,
      saldo: centsToUnits(balance),
      vencido: centsToUnits(overdueCents(account, today)),
      moneda: currency,
    },
    abiertos: owed.map(({ debt, cents }) => ({
      id: debt.id,
      tipo: kindLabel(debt),
      numero: numberLabel(debt),
      fecha: debt.date,
      vencimiento: debt.due,
      saldo: centsToUnits(cents),
      dias_atraso: daysLate(debt, today),
    })),
    movimientos: statementMovements(account, today),
    puede_registrar: hasPermission(session.user.access, 'editar_datos'),
  }
}
