// Checks that several actions share. The values come from requests, so their types are not guaranteed.
import { isValidDay } from '#locale/calendar.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { rejectRequest } from '../../../demo.ts'
import type { Company } from '../../company.ts'
import { ACCOUNTS, type AccountId, defaultAccountFor } from '../accounts.ts'
import type { BusinessRecord } from '../records.ts'
import type { PaymentMethod } from '../transactions.ts'

const METHODS: PaymentMethod[] = ['transferencia', 'efectivo', 'cheque', 'mercadopago', 'otro']

export function requireValidAmounts(...amounts: number[]) {
  if (!amounts.every((cents) => Number.isSafeInteger(cents) && cents >= 0))
    rejectRequest(400, 'Hay un importe que no es válido.')
}

export function requireValidQuantity(quantity: number) {
  if (!Number.isFinite(quantity) || quantity <= 0) rejectRequest(400, 'La cantidad tiene que ser mayor que cero.')
}

export function requireValidDay(day: string) {
  if (!isValidDay(day)) rejectRequest(400, 'La fecha no es válida.')
}

export function requireValidCurrency(currency: string) {
  if (currency !== 'ARS' && currency !== 'USD') rejectRequest(400, 'La moneda tiene que ser pesos o dólares.')
}

/**
 * Returns the id of the requested legal company, by default the first one. An organization without legal companies
 * stores its records under its own id.
 */
export function requireCompanyId({ organization: { companies, id } }: Company, requestedId?: string | null): string {
  if (!requestedId) return companies[0]?.id ?? id
  return companies.some((company) => company.id === requestedId)
    ? requestedId
    : rejectRequest(404, 'No encontramos esa empresa.')
}

/** How a payment is made. Default: a transfer of today through the usual account. Only checks can have a later date. */
export type PaymentFields = {
  cents: number
  method?: PaymentMethod
  reference?: string
  date?: string
  account?: AccountId
}

/**
 * Checks and returns the fields that customer payments and supplier payments share. `open` is the highest allowed sum
 * of money and withholdings.
 */
export function checkPaymentFields(
  { demo, organization, money }: Company,
  { company, currency }: Pick<BusinessRecord, 'company' | 'currency'>,
  tender: PaymentFields,
  withheld: number[],
  open: number,
) {
  const {
    cents,
    method = 'transferencia',
    reference = '',
    date: requestedDate = demo.today(),
    account: chosen,
  } = tender
  const date = method === 'cheque' && requestedDate > demo.today() ? demo.today() : requestedDate
  requireValidAmounts(cents, ...withheld)
  requireValidDay(requestedDate)
  const settled = withheld.reduce((sum, amount) => sum + amount, cents)
  if (settled === 0) rejectRequest(400, 'El importe tiene que ser mayor que cero.')
  if (settled > open)
    rejectRequest(409, `El importe supera el saldo pendiente, que es de ${formatCents(open, currency)}.`)
  if (date > demo.today()) rejectRequest(400, 'La fecha no puede ser posterior a hoy.')
  if (!METHODS.includes(method)) rejectRequest(400, 'Elegí un medio de pago.')
  if (chosen && (ACCOUNTS[chosen]?.company !== company || ACCOUNTS[chosen].currency !== currency)) {
    rejectRequest(400, 'Esa cuenta es de otra empresa o está en otra moneda.')
  }
  const throughBank = cents > 0 && (method === 'transferencia' || method === 'cheque')
  // An organization that started empty only has the accounts that its banks have reported so far.
  const usual = organization.sample
    ? defaultAccountFor({ company, currency })
    : (money.accounts.find((bankAccount) => bankAccount.currency === currency)?.id ?? null)
  const account = throughBank ? (chosen ?? usual) : null
  return { company, currency, date, cents, method, reference, account, bankedOn: null }
}
