import { expect, test } from 'vitest'
import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { ITEM, sampleInvoiceRow, UNISSUED } from '../samples.fixture.ts'
import { listMissingFields, toInvoiceDraft, toTypedInvoice } from './typedInvoice.ts'

const openAndSave = (record: InvoiceDraft) => toInvoiceDraft(toTypedInvoice(record))

test('saving an unchanged draft loses no data', () => {
  const { invoice } = sampleInvoiceRow('Ana', {
    ...UNISSUED,
    currency: 'USD',
    exchangeRate: '1450.5',
    exchangeRateSource: { id: 'q', rate: '1450.5' },
    items: [
      { ...ITEM, quantity: '0.333333', unitPriceCents: 90_071_992_547_409, priceIncludesVat: true, discountBp: 1255 },
      { ...ITEM, unitPriceCents: null, vatBp: null, discountBp: 0 },
    ],
    taxes: [{ id: 2, description: 'IIBB', baseCents: 10_000, amountCents: 355, rateBp: 355 }],
    secondPaymentDue: '2026-07-01',
    secondDueTotalCents: 1,
    paymentCoupon: { barcode: '0012' },
  })
  expect(openAndSave(invoice)).toEqual({ ...invoice, exchangeRateId: 'q' })
})

test('a second amount without a second due date and an empty coupon are not sent', () => {
  expect(openAndSave({ secondDueTotalCents: 500, paymentCoupon: { barcode: '' } })).toMatchObject({
    secondDueTotalCents: null,
    paymentCoupon: null,
  })
})

test('missing values are listed line by line, and a Factura C needs no VAT rate', () => {
  const draft = toTypedInvoice({
    items: [
      { ...ITEM, unitPriceCents: null, vatBp: null },
      { ...ITEM, description: ' ', vatBp: null },
    ],
  })
  expect(listMissingFields(draft, 'A')).toEqual([
    'Elegí un cliente o Consumidor Final',
    'Falta precio en «Resma»',
    'Falta IVA en «Concepto 2»',
  ])
  expect(listMissingFields(draft, 'C')).toHaveLength(2)
})
