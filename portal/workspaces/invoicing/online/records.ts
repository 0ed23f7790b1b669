import type { InvoiceState } from '#core/api/invoicing/invoiceRecords.ts'
import type { ApplicationSettings } from '#core/api/invoicing/setupRecords.ts'
import type { Cents } from '#locale/money.ts'

/** Not `available` until a global administrator has registered the system's application. */
export type MarketplaceStatus = { available: boolean; accounts: Array<{ id: string; name: string }> }

export type MarketplaceApp = ApplicationSettings

/** `autoEmit` counts only together with `prepare`. */
export type MarketplacePolicy = { issuerId: string | null; prepare: boolean; autoEmit: boolean }

export type MarketplaceOrderItem = {
  /** The marketplace's product. Its link to the catalogue holds for every order of the account. */
  key: string
  name: string
  quantity: number
  priceCents: Cents | null
  productId?: string
}

export type MarketplaceOrder = {
  id: string
  date: string
  /** Absent while the buyer's fiscal data is missing. */
  customer?: string
  totalCents: Cents | null
  currency?: string
  /** Anything but `paid` and `cancelled` is to be reviewed. */
  status: string
  error?: string
  invoiceId?: string
  invoiceState?: InvoiceState
  items?: MarketplaceOrderItem[]
}

export type MarketplaceOrderPage = { items: MarketplaceOrder[]; total: number; pages: number }
