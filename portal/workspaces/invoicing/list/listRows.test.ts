import { expect, test } from 'vitest'
import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import type { BillingRow } from '#core/api/invoicing/listRecords.ts'
import { ARCA_ROW, SETUP, sampleInvoiceRow, sampleInvoiceTotals, UNISSUED } from '../samples.fixture.ts'
import { parsePercentToBasisPoints } from './bulkRequests.ts'
import { automationNotes, toInvoiceListRow } from './listRows.ts'

const scheduled = (autoEmit: boolean) => ({ scheduled: { nextDate: '2026-07-01', autoEmit } })

test.each<[BillingRow, object, string[]?]>([
  [sampleInvoiceRow('a'), { number: '00003-00000127', label: 'Emitido', currency: 'ARS', sendable: true, test: false }],
  [
    sampleInvoiceRow('a', { number: null, currency: 'USD' }),
    { number: 'Sin número informado', currency: 'USD', amount: 123_456 },
  ],
  [
    sampleInvoiceRow('a', { ...UNISSUED, totals: sampleInvoiceTotals(null) }),
    { number: 'Sin emitir', label: 'Borrador incompleto' },
  ],
  [sampleInvoiceRow('a', { ...UNISSUED, totals: {} as Invoice['totals'] }), { label: 'Borrador incompleto' }],
  [sampleInvoiceRow('a', { issuerSnapshot: { mode: 'homologation' } }), { test: true, sendable: false }],
  [sampleInvoiceRow('a', { issuerSnapshot: undefined, issuerId: 'test' }), { test: true, sendable: false }],
  [
    sampleInvoiceRow('a', { customer: undefined, totals: undefined }),
    { customer: 'Sin identificar', amount: undefined },
  ],
  [
    sampleInvoiceRow('a', UNISSUED, { ...scheduled(true), autoSendMail: true }),
    { number: 'Emite sola en ARCA', label: 'Emite el 01/07', state: 'scheduled' },
    ['Cliente sin correo confirmado'],
  ],
  [
    sampleInvoiceRow('a', UNISSUED, scheduled(false)),
    { number: 'Solo borrador', label: 'Borrador el 01/07' },
    ['No emite sola en ARCA', 'Sin envío automático por correo'],
  ],
  [
    sampleInvoiceRow('a', UNISSUED, { autoSendMail: true, mailRecipient: 'a@b.example' }),
    {},
    ['Envío automático por correo'],
  ],
  [sampleInvoiceRow('a', {}, { autoSendMail: true, mailRecipient: 'a@b.example' }), {}],
  [sampleInvoiceRow('a', {}, scheduled(false)), { label: 'Emitido', state: 'issued' }],
  [
    ARCA_ROW,
    { type: 'Comprobante', customer: '30-71000000-2', currency: 'USD', label: 'Emitido · ARCA', sendable: false },
  ],
])('the displayed values of a row (%#)', (row, expected, notes = []) => {
  const shown = toInvoiceListRow(row, SETUP)
  expect(shown).toMatchObject(expected)
  expect(automationNotes(shown).map(({ text }) => text)).toEqual(notes)
})

test('a credit note can be for 0.01 to 100 percent', () => {
  expect(['0,01', '100', ' 12.5 '].map(parsePercentToBasisPoints)).toEqual([1, 10_000, 1250])
  expect(['0', '0,001', '100,5', 'todo', '1e1', ''].filter(parsePercentToBasisPoints)).toEqual([])
})
