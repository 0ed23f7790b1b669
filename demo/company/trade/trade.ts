import type { Customer, Issuer, Product, StockMove, Store, Supplier, Warehouse } from './records.ts'
import type { Bill, Check, Delivery, Invoice, Order, Payment, SiteVoucher, SupplierPayment } from './transactions.ts'

/** Lists are sorted oldest first, and the actions add new records at the end. */
export type Trade = {
  issuers: Issuer[]
  stores: Store[]
  customers: Customer[]
  suppliers: Supplier[]
  products: Product[]
  warehouses: Warehouse[]
  stockMoves: StockMove[]
  invoices: Invoice[]
  siteVouchers: SiteVoucher[]
  deliveries: Delivery[]
  payments: Payment[]
  orders: Order[]
  supplierPayments: SupplierPayment[]
  bills: Bill[]
  checks: Check[]
}

export const createEmptyTradeRecords = (): Trade => ({
  issuers: [],
  stores: [],
  customers: [],
  suppliers: [],
  products: [],
  warehouses: [],
  stockMoves: [],
  invoices: [],
  siteVouchers: [],
  deliveries: [],
  payments: [],
  orders: [],
  supplierPayments: [],
  bills: [],
  checks: [],
})
