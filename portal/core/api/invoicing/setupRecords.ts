import type { Cents } from '#locale/money.ts'

export type IssuerMode = 'production' | 'homologation'
export type TaxType = 'taxed' | 'exempt' | 'untaxed'
export type InvoiceCurrency = 'ARS' | 'USD'

/** Only ever handed back, with the change that was made from it. */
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
  /** What is issued in `homologation` is a test without fiscal validity. */
  mode?: IssuerMode
  /** The company authorises the platform, or has a certificate of its own. */
  connectionType?: 'delegation' | 'certificate'
  connected?: boolean
  enabled?: boolean
  iibb?: string
  startDate?: string
  /** Why a service invoice leaves out the start of activities. */
  startDateOmission?: 'professional_fees' | 'services_without_customer_premises'
  cbu?: string
  paymentBank?: string
  paymentAlias?: string
  paymentAccount?: string
  /** No voucher may be dated earlier. */
  restrictionDate?: string | null
}

export type Customer = {
  /** Empty before it is saved, and for the final consumer. */
  id: string
  name: string
  /** ARCA's codes, like `vatCondition`. */
  documentType: number
  documentNumber: string
  vatCondition: number
  address: string
  email?: string
  phone?: string
  active: boolean
}

/** As ARCA's registry knows one. */
export type Taxpayer = Pick<Customer, 'name' | 'documentNumber' | 'address'> & { vatCondition?: number | null }

/** A customer that has a sheet already, a taxpayer that could get one, or neither. */
export type CustomerLookup = { customer?: Customer | null; suggested?: Taxpayer | null }

export type InvoicingProduct = {
  id?: string
  name: string
  sku?: string
  unit?: string
  kind: 'product' | 'service'
  /** Pesos when absent. */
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
  /** A `data:` address. */
  logo?: string
  footer: string
  /** Empty when it serves every issuer. */
  issuerId?: string
  /** Either marks a prepared format, as against one drawn in the design editor. */
  layout?: boolean
  hasTemplate?: boolean
  approved?: boolean
  revision?: Revision
}

/** `kind` is `invoice` for invoices proper, and another word for notes. */
export type VoucherType = { code: number; name: string; letter: string; kind: string }

/** The system's application at another service. `callback` is the return address to register there. */
export type ApplicationSettings = { clientId: string; hasSecret: boolean; callback: string }

/** Without a secret the stored one stays. */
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
