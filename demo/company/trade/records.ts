// The company's customers, suppliers, products, stores and warehouses. These records are edited in place.
import type { AccountId } from './accounts.ts'

export type Currency = 'ARS' | 'USD'

/** The fields that invoices, payments, bank movements and other records share. `company` is a legal company's id. */
export type BusinessRecord = { id: string; company: string; currency: Currency; date: string }

/** `bankedOn` is the day on which the bank reported the payment. Cash has no account. */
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
  /** Invoices issued in `homologation` are tests, and count in no report. */
  mode: 'production' | 'homologation'
  /** The fields that only invoicing uses. A sample issuer has none until it is edited. */
  details?: Record<string, unknown>
}

export type Store = { id: string; company: string; number: string; name: string; group: string; province: string }

export type Counterparty = {
  id: string
  name: string
  /** With dashes. */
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

export type Customer = Counterparty & {
  /** ARCA's code: 80 CUIT, 86 CUIL, 96 DNI, 99 unidentified. */
  documentType: number
  /** The confirmed addresses for its invoices. Null until a user confirms them. */
  recipient: { to: string; cc: string[] } | null
  /** What ARCA returns for this customer instead of a CAE. */
  arcaResult?: 'rejected' | 'review'
}

export type Supplier = Counterparty & { cbu: string; alias: string }

export type Product = {
  id: string
  sku: string
  /** Empty if the product has none. */
  barcode: string
  name: string
  line: string
  kind: 'product' | 'service'
  unit: string
  currency: Currency
  /** The price in the shops, with VAT. If it were calculated from a rounded net price, it could be a cent off. */
  priceCents: number | null
  /** Before VAT. Price and cost are null until a user enters them. */
  costCents: number | null
  vatBp: number
  /** Why invoicing shows no VAT rate for the product. If it is `unstated`, the other areas use the general rate. */
  noVatRateReason?: 'exempt' | 'untaxed' | 'unstated'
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
  /** Negative if stock is taken out. */
  quantity: number
  /** The cost of one unit, in the product's currency. */
  costCents: number | null
  reference: string
  notes: string
  actor: string
}
