// Who the company deals with, what it sells and where it keeps it. These records are edited in place.
import type { AccountId } from './accounts.ts'

export type Currency = 'ARS' | 'USD'

/** What every paper has. `company` is the id of one of the organisation's legal companies. */
export type BusinessRecord = { id: string; company: string; currency: Currency; date: string }

/** `bankedOn` is the day on which the bank reported it. Cash has no account. */
export type Banked = { account: AccountId | null; bankedOn: string | null }

export type Issuer = {
  id: string
  company: string
  name: string
  taxId: string
  address: string
  city: string
  province: string
  postalCode: string
  email: string
  taxCondition: 'registered' | 'monotax' | 'exempt'
  pointOfSale: number
  /** What is issued in `homologation` is a test, and counts in no figure. */
  mode: 'production' | 'homologation'
  /** The fields that only invoicing reads. A seeded issuer has none until it is edited. */
  details?: Record<string, unknown>
}

export type Store = { id: string; company: string; number: string; name: string; group: string; province: string }

export type Party = {
  id: string
  name: string
  /** With its dashes. */
  taxId: string
  /** ARCA's code: 1 registered, 4 exempt, 5 final consumer, 6 monotributo. */
  vatCondition: number
  email: string
  phone: string
  address: string
  city: string
  province: string
  termDays: number
  active: boolean
}

export type Customer = Party & {
  /** ARCA's code: 80 CUIT, 86 CUIL, 96 DNI, 99 unidentified. */
  documentType: number
  /** Where its invoices are mailed, once somebody has confirmed it. */
  recipient: { to: string; cc: string[] } | null
  /** What ARCA answers in place of a CAE. */
  arcaAnswer?: 'rejected' | 'review'
}

export type Supplier = Party & { cbu: string; alias: string }

export type Product = {
  id: string
  sku: string
  /** Empty when it has none. */
  barcode: string
  name: string
  line: string
  kind: 'product' | 'service'
  unit: string
  currency: Currency
  /** What the counter charges, VAT included: a net price, being rounded, would not always give it back. */
  priceCents: number | null
  /** Before VAT. Both are null while nobody has entered them. */
  costCents: number | null
  vatBp: number
  /** Why invoicing names no rate. While it is `unstated`, the other areas reckon with the general one. */
  withoutRate?: 'exempt' | 'untaxed' | 'unstated'
  minimum: number | null
  supplier: Supplier | null
  active: boolean
}

export type Warehouse = { id: string; code: string; name: string; address: string; main: boolean; active: boolean }

export type StockMove = {
  id: string
  date: string
  product: Product
  warehouse: Warehouse
  kind: 'entrada' | 'salida' | 'ajuste' | 'transferencia_salida' | 'transferencia_entrada'
  /** Negative when it takes stock out. */
  quantity: number
  /** Of one unit, in the product's currency. */
  costCents: number | null
  reference: string
  notes: string
  actor: string
}
