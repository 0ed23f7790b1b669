// The company's invoices, orders and payments, grouped by customer or supplier and by currency. Amounts are cents.
import type { AccountSide } from '#core/api/currentAccountRecords.ts'
import { companyOf } from '../../company/company.ts'
import { sumOf } from '../../company/sums.ts'
import {
  billedCents,
  orderedCents,
  owedCentsPerInvoice,
  owedCentsPerOrder,
  sumSettledCents,
} from '../../company/trade/calculations.ts'
import type { Counterparty } from '../../company/trade/records.ts'
import type { Invoice, Order, Payment, SupplierPayment } from '../../company/trade/transactions.ts'
import { isBilled } from '../../company/trade/vouchers.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { filterTradePurchases } from '../purchases/filterTradePurchases.ts'

export type Debt = Invoice | Order

export const chargedCents = (debt: Debt) => (debt.kind === 'order' ? orderedCents(debt) : billedCents(debt))

function createCurrentAccount(
  counterparty: Counterparty,
  currency: string,
  debts: Debt[],
  payments: Array<Payment | SupplierPayment>,
  owedByDebt: ReadonlyMap<Debt, number>,
) {
  const owed = Array.from(owedByDebt, ([debt, cents]) => ({ debt, cents })).sort((a, b) =>
    a.debt.due.localeCompare(b.debt.due),
  )
  const [charged, settled] = [sumOf(debts, chargedCents), sumSettledCents(payments)]
  return { counterparty, currency, debts, payments, owed, balance: charged - settled, charged, settled }
}

export type Account = ReturnType<typeof createCurrentAccount>

const customerAndCurrencyKey = ({ customer, currency }: Invoice) => `${customer.id} ${currency}`

function customerAccounts(scope: Scope): Account[] {
  const { invoices, payments } = companyOf(scope.session.organization, scope.demo).trade
  const billed = invoices.filter((invoice) => isBilled(invoice) && scope.matches(invoice))
  // Keep the order in which the payments were registered. In a statement, it decides the order within a day.
  const valid = payments.filter(({ voided, invoice }) => !voided && scope.matches(invoice))
  const paid = Map.groupBy(valid, ({ invoice }) => customerAndCurrencyKey(invoice))
  return [...Map.groupBy(billed, customerAndCurrencyKey)].map(([key, own]) => {
    const [{ customer, currency }] = own as [Invoice]
    return createCurrentAccount(customer, currency, own, paid.get(key) ?? [], owedCentsPerInvoice(own))
  })
}

function supplierAccounts(scope: Scope): Account[] {
  const trade = filterTradePurchases(scope)
  const records = [...trade.orders.filter(orderedCents), ...trade.supplierPayments]
  return [...Map.groupBy(records, ({ supplier, currency }) => `${supplier.id} ${currency}`).values()].map((own) => {
    const [{ supplier, currency }] = own as [Order | SupplierPayment]
    const orders = own.filter((record) => record.kind === 'order')
    const supplierPayments = own.filter((record) => record.kind === 'supplierPayment')
    return createCurrentAccount(
      supplier,
      currency,
      orders,
      supplierPayments,
      owedCentsPerOrder({ orders, supplierPayments }),
    )
  })
}

export const requestedAccountSide = ({ filters }: Scope): AccountSide =>
  filters.tipo === 'proveedores' ? 'proveedores' : 'clientes'

export const currentAccountsOf = (scope: Scope) =>
  (requestedAccountSide(scope) === 'clientes' ? customerAccounts : supplierAccounts)(scope)

export const overdueCents = ({ owed }: Account, today: string) =>
  sumOf(owed, ({ debt, cents }) => (debt.due < today ? cents : 0))

/** Returns the tax id. Null if it has only zeros, as for an unidentified customer. */
export const taxIdOf = ({ counterparty }: Account) => (/[1-9]/.test(counterparty.taxId) ? counterparty.taxId : null)
