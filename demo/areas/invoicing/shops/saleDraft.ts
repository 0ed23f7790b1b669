import { rateOn } from '../../../company/calendar.ts'
import type { Invoice } from '../../../company/trade/papers.ts'
import type { Currency, Customer, Issuer, Product } from '../../../company/trade/records.ts'
import { saveDraft } from '../drafts.ts'
import type { Office } from '../office.ts'
import { productView } from '../views.ts'

export type SoldLine = { name: string; quantity: number; priceCents: number; product?: Product }

type Sale = { issuer: Issuer; type: number; customer: Customer; currency: Currency; lines: SoldLine[] }

/** A line without a product leaves its VAT open, and the draft incomplete. */
export function saveSaleDraft(office: Office, { issuer, type, customer, currency, lines }: Sale, stored?: Invoice) {
  const date = office.scope.today
  const items = lines.map(({ name, quantity, priceCents, product }) => {
    const { taxType, vatBp } = product ? productView(product) : ({ taxType: 'taxed', vatBp: null } as const)
    const price = { unitPriceCents: priceCents, priceIncludesVat: true }
    return { description: name, productId: product?.id, quantity: String(quantity), ...price, taxType, vatBp }
  })
  const heading = { issuerId: issuer.id, customerId: customer.id, type, date, concept: 1, currency } as const
  return saveDraft(office, { ...heading, exchangeRate: currency === 'USD' ? rateOn(date) : null, items }, stored)
}
