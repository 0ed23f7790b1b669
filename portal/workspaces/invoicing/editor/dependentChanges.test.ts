/*
 * Checks which other fields change when the user picks a customer or an issuer. The functions
 * return only the changes, so the tests look at these directly, without rendering the editor.
 */
import { expect, test } from 'vitest'
import type { Issuer } from '#core/api/invoicing/setupRecords.ts'
import { FINAL_CONSUMER } from '../invoice/customers.ts'
import { ITEM, SETUP } from '../samples.fixture.ts'
import { changesForChosenCustomer, changesForChosenIssuer } from './dependentChanges.ts'
import { toTypedInvoice } from './typedInvoice.ts'

const [registered, monotax] = SETUP.issuers as [Issuer, Issuer]
/**
 * Type 3 differs from each type that the tests expect for a new voucher, so a type that was kept
 * cannot be confused with a chosen one.
 */
const draft = toTypedInvoice({
  type: 3,
  items: [ITEM],
  exchangeRate: 1450,
  exchangeRateSource: { id: 'q', rate: 1450 },
})
/**
 * Differs from `draft` only in its id, which is what makes the type stay.
 */
const stored = { ...draft, id: '7' }

test('customer and issuer determine the type of a new voucher, but a stored draft keeps its type', () => {
  const soldTo = (vatCondition: number, invoice = draft) =>
    changesForChosenCustomer(invoice, registered, { ...FINAL_CONSUMER, vatCondition }).type
  expect([soldTo(5), soldTo(6), soldTo(5, stored)]).toEqual([6, 1, 3])
  expect([changesForChosenIssuer(draft, monotax).type, changesForChosenIssuer(stored, monotax).type]).toEqual([11, 3])
})

test('changing the issuer also changes the point of sale and clears the exchange rate', () => {
  expect(changesForChosenIssuer(draft, monotax)).toMatchObject({
    issuerId: 'test',
    pointOfSale: 9,
    exchangeRate: null,
    exchangeRateId: null,
    exchangeRateSource: null,
  })
})
