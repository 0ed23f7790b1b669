import type { Cents } from '#locale/money.ts'

export type IssuerMode = 'production' | 'homologation'
export type TaxType = 'taxed' | 'exempt' | 'untaxed'
export type InvoiceCurrency = 'ARS' | 'USD'

/**
 * The revision of a record. The portal sends it back with the user's changes, so that the server can reject changes to
 * an outdated record.
 */
export type Revision = string | number

export type Issuer = {
  id: string
  name: string
  cuit: string
  address?: string
  city?: string
  province?: string
  postalCode?: string
  email?: string
  phone?: string
  taxCondition: 'registered' | 'monotax' | 'exempt'
  pointOfSale: number
  /** Vouchers issued in `homologation` are tests without fiscal validity. */
  mode?: IssuerMode
  /** `delegation`: the company has authorized the platform's certificate. `certificate`: it uses its own. */
  connectionType?: 'delegation' | 'certificate'
  connected?: boolean
  enabled?: boolean
  iibb?: string
  startDate?: string
  /** Why the company's service invoices do not show its start of activities. */
  startDateOmission?: 'professional_fees' | 'services_without_customer_premises'
  cbu?: string
  paymentBank?: string
  paymentAlias?: string
  paymentAccount?: string
  /** The earliest date that a voucher may have. */
  restrictionDate?: string | null
}

export type Customer = {
  /** Empty for an unsaved customer and for the final consumer. */
  id: string
  name: string
  /** ARCA's code for the kind of document. `vatCondition` is also a code of ARCA. */
  documentType: number
  documentNumber: string
  vatCondition: number
  address: string
  email?: string
  phone?: string
  active: boolean
}

/** A taxpayer in ARCA's registry. */
export type Taxpayer = Pick<Customer, 'name' | 'documentNumber' | 'address'> & { vatCondition?: number | null }

/** The result of looking up a CUIT: an existing customer, a taxpayer who could become one, or neither. */
export type CustomerLookup = { customer?: Customer | null; suggested?: Taxpayer | null }

export type InvoicingProduct = {
  id?: string
  name: string
  sku?: string
  unit?: string
  kind: 'product' | 'service'
  /** Default: pesos. */
  currency?: InvoiceCurrency
  /** Without VAT. */
  unitPriceCents: Cents | null
  taxType: TaxType
  vatBp: number | null
  active: boolean
}

export type InvoiceDesign = {
  id?: string
  name: string
  color: string
  /** A `data:` URL. */
  logo?: string
  footer: string
  /** Empty if the design can be used for every issuer. */
  issuerId?: string
  /** `layout` or `hasTemplate` is true for a prepared format, which was not made in the design editor. */
  layout?: boolean
  hasTemplate?: boolean
  approved?: boolean
  revision?: Revision
}

/** `kind` is `invoice` for invoices, and something else for notes. */
export type VoucherType = { code: number; name: string; letter: string; kind: string }

/** The platform's own application at another service. `callback` is the redirect URL to register there. */
export type ApplicationSettings = { clientId: string; hasSecret: boolean; callback: string }

/** The credentials of an application. Without `clientSecret` the stored one stays. */
export type ApplicationAccess = { clientId: string; clientSecret?: string }

export type InvoicingSetup = {
  issuers: Issuer[]
  types: VoucherType[]
  vat: Array<{ id: number; bp: number; name: string }>
  products: InvoicingProduct[]
  designs: InvoiceDesign[]
  customers: Array<Pick<Customer, 'id' | 'name' | 'email'>>
  canEdit: boolean
  canEmit: boolean
  canSend: boolean
  canExport: boolean
  canSchedule: boolean
  canConnect: boolean
  canReadDocuments: boolean
  canApproveDesign: boolean
  isGlobalAdmin: boolean
}
