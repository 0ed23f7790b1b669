import type { InvoiceState } from '#core/api/invoicing/invoiceRecords.ts'
import type { ApplicationSettings } from '#core/api/invoicing/setupRecords.ts'
import type { Cents } from '#locale/money.ts'

/**
 * `available` is false until a global administrator has entered the credentials of BRIVOK's marketplace application.
 */
export type MarketplaceStatus = { available: boolean; accounts: Array<{ id: string; name: string }> }

export type MarketplaceApp = ApplicationSettings

/** `autoEmit` has an effect only together with `prepare`. */
export type MarketplacePolicy = { issuerId: string | null; prepare: boolean; autoEmit: boolean }

export type MarketplaceOrderItem = {
  /** Identifies the product at the marketplace. Its link to our catalogue applies to all orders of the account. */
  key: string
  name: string
  quantity: number
  priceCents: Cents | null
  productId?: string
}

export type MarketplaceOrder = {
  id: string
  date: string
  /** Undefined if the tax data of the buyer is missing. */
  customer?: string
  totalCents: Cents | null
  currency?: string
  /** Any value other than `paid` and `cancelled` means that the order needs a review. */
  status: string
  error?: string
  invoiceId?: string
  invoiceState?: InvoiceState
  items?: MarketplaceOrderItem[]
}

export type MarketplaceOrderPage = { items: MarketplaceOrder[]; total: number; pages: number }
