import { expect, test } from 'vitest'
import type { Invoice, InvoicePayment } from '#core/api/invoicing/invoiceRecords.ts'
import { ITEM, SETUP, sampleInvoiceRow, UNISSUED } from '../samples.fixture.ts'
import { computeBalance, draftItemIssues, invoiceShareText, summarizeInvoice } from './invoiceSummary.ts'

const summarize = (fields: Partial<Invoice>) => summarizeInvoice(sampleInvoiceRow('Ana', fields).invoice, SETUP)

test('an invoice that was sent to ARCA keeps the issuer data of that time, and a draft uses the current data', () => {
  const fields = { issuerId: 'test', issuerSnapshot: { name: 'Antes', mode: 'production' } } as const
  expect(summarize(fields)).toMatchObject({ issuer: { name: 'Antes' }, isTest: false })
  expect(summarize({ ...fields, ...UNISSUED })).toMatchObject({ issuer: { name: 'Pruebas' }, isTest: true })
  expect(summarize({ issuerId: 'test', issuerSnapshot: { name: 'Antes' } })).toMatchObject({ isTest: true })
})

test('the shared text of a test invoice says that it has no legal validity', () => {
  const { invoice } = sampleInvoiceRow('Ana', { issuerSnapshot: { name: 'Pruebas', mode: 'homologation' } })
  const text = invoiceShareText({ ...invoice, authorizationDue: '2026-06-25' }, summarizeInvoice(invoice, SETUP))
  expect(text.replace('\u00a0', ' ')).toBe(
    [
      'Factura A 00003-00000127',
      'Prueba · Sin validez fiscal',
      'Emisor: Pruebas',
      'Cliente: Ana',
      'Fecha: 15/06/2026',
      'Total: $ 1.234,56',
      'CAE: 76250000000001 (vto. 25/06/2026)',
    ].join('\n'),
  )
})

test('payments and withholdings reduce the balance, voided payments do not, and it is never negative', () => {
  const paid = (amountCents: number, voided = false) =>
    ({ amountCents, voided, withholdings: [{ name: 'IIBB', amountCents: 100 }] }) as InvoicePayment
  const { invoice } = sampleInvoiceRow('Ana', { receivableCents: 1000 })
  expect(computeBalance(invoice, [paid(400), paid(300, true)])).toMatchObject({
    receivable: 1000,
    pending: 500,
    percent: 50,
  })
  expect(computeBalance(invoice, [paid(5000)])).toMatchObject({ pending: 0, percent: 100 })
  expect(computeBalance({ ...invoice, receivableCents: null }, [])).toMatchObject({ pending: 123_456, percent: 0 })
  expect(computeBalance({ ...invoice, receivableCents: 0 }, [paid(400)])).toEqual({
    receivable: 0,
    pending: 0,
    percent: 0,
  })
})

test('a missing price and VAT rate are reported, but a Factura C or an exempt line needs no VAT rate', () => {
  const bare = { ...ITEM, description: 'x'.repeat(200), unitPriceCents: null, vatBp: null }
  const name = `«${'x'.repeat(160)}»`
  expect(draftItemIssues([bare], 'B')).toEqual([`Falta el precio de ${name}.`, `Falta confirmar el IVA de ${name}.`])
  expect(draftItemIssues([bare], 'C')).toHaveLength(1)
  expect(draftItemIssues([{ ...bare, taxType: 'exempt' }], 'B')).toHaveLength(1)
})
