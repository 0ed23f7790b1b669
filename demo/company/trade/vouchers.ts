// ARCA's voucher types, and how an invoice counts.

import type { Customer, Issuer } from './records.ts'
import type { Invoice } from './transactions.ts'

const KINDS = ['invoice', 'debit_note', 'credit_note'] as const
const NAMES = ['Factura', 'Nota de débito', 'Nota de crédito']

/** ARCA's code of an invoice for each letter. The next two codes are those of its debit note and its credit note. */
const SERIES = [
  [1, 'A'],
  [6, 'B'],
  [11, 'C'],
  [51, 'M'],
  [201, 'A'],
  [206, 'B'],
  [211, 'C'],
] as const

export const VOUCHER_TYPES = SERIES.flatMap(([first, letter]) =>
  KINDS.map((kind, index) => ({
    code: first + index,
    name: `${NAMES[index]}${first > 200 ? ' FCE' : ''} ${letter}`,
    letter,
    kind,
  })),
)
const TYPES_BY_CODE = new Map(VOUCHER_TYPES.map((type) => [type.code, type]))

export const voucherType = (code: number) => TYPES_BY_CODE.get(code)

export function invoiceTypeFor({ taxCondition }: Issuer, { vatCondition }: Customer): number {
  if (taxCondition !== 'registered') return 11
  return [1, 6, 16].includes(vatCondition) ? 1 : 6
}

/** Whether an invoice counts in reports. Drafts and tests do not. */
export const isBilled = ({ state, mode }: Invoice) => state === 'issued' && mode === 'production'

export const amountSignOf = ({ type }: Invoice) => (voucherType(type)?.kind === 'credit_note' ? -1 : 1)

/** Formats a voucher's number, such as "00003-00002601". Empty while it has none. */
export const formatVoucherNumber = ({ pointOfSale, number }: { pointOfSale: number; number: number | null }) =>
  number === null ? '' : `${String(pointOfSale).padStart(5, '0')}-${String(number).padStart(8, '0')}`

/**
 * Returns the key of the series in which ARCA numbers an invoice. Each type at each point of sale has its own series,
 * and so do tests.
 */
export const numberSeriesOf = ({ issuer, mode, pointOfSale, type }: Invoice) =>
  `${issuer.id} ${mode} ${pointOfSale} ${type}`

/** Returns fourteen digits that look like a CAE. */
export const createSampleCae = ({ date, type, number }: Pick<Invoice, 'date' | 'type' | 'number'>) =>
  `7${date.slice(2).replaceAll('-', '')}${String(1_000_000 + ((type * 611_953 + (number ?? 0) * 7_919) % 9_000_000))}`

export const ARCA_OBJECTIONS = {
  rejected: 'ARCA rechazó el comprobante: el CUIT del cliente figura inactivo en el padrón.',
  review: 'ARCA no respondió a tiempo. Estamos comprobando si autorizó el comprobante.',
}

/** The customer of invoices to unidentified buyers. It is not in the list of customers. */
export const FINAL_CONSUMER: Customer = Object.freeze({
  id: '',
  name: 'Consumidor Final',
  documentType: 99,
  taxId: '0',
  vatCondition: 5,
  email: '',
  phone: '',
  address: '',
  city: '',
  province: '',
  termDays: 0,
  active: true,
  recipient: null,
})
