/*
 * Tests how the counterparty of a check is chosen and what the CSV files and the clipboard text
 * contain. The cases start from the sample check and override only the fields they are about, so
 * the expected texts also depend on the fixture's defaults.
 */
import { expect, test } from 'vitest'
import type { CheckRecord } from '#core/api/checkRecords.ts'
import { formatCsv } from '#locale/csv.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { checkTexts } from '#locale/texts/checks.ts'
import { textsIn } from '#locale/translate.ts'
import { createCheckCsv, createCheckListCsv, formatCheckForClipboard } from './check/checkExports.ts'
import { counterpartyOf } from './checkLabels.ts'
import { sampleCheck, sampleCheckDetail } from './checks.fixture.ts'

const [es, en] = [textsIn('es', analyticsTexts, checkTexts), textsIn('en', analyticsTexts, checkTexts)]

// Each case lists the name, the document and the text about the other party. A check without a
// direction is treated as issued, so its payee comes first. In the last case the issuer's tax id
// is missing, and the result is null rather than the payee's '30-1'.
test.each<[Partial<CheckRecord>, Array<string | null>]>([
  [{}, ['Taller Sur', '30-2', 'Para: Insumos']],
  [{ direccion: null }, ['Insumos', '30-1', 'De: Taller Sur']],
  [{ direccion: 'emitido', emitido_a: null, emitido_a_doc: null }, ['Taller Sur', '30-2', null]],
  [{ emisor_cuit: null }, ['Taller Sur', null, 'Para: Insumos']],
])('the counterparty of a check with %o', (rest, expected) => {
  // Object.values relies on the order in which counterpartyOf lists its properties, so reordering
  // them there fails this test.
  expect(Object.values(counterpartyOf(sampleCheck(1, rest), es))).toEqual(expected)
})

test('the CSV file of a check has a safe name, and contains the reason for the payment if there is no description', () => {
  const { name, lines } = createCheckCsv(sampleCheckDetail({ numero: '12/34 5' }))
  expect(name).toBe('cheque_12_34_5.csv')
  // Index 1 is the line after the header. The issuer is quoted because of its comma, although the
  // separator is a semicolon.
  expect(formatCsv(lines, 'semicolonPoint').split('\r\n')[1]).toBe(
    'Banco Galicia;;12/34 5;CPD;recibido;En custodia;NO;2026-07-18;2026-06-18;30;;1234.50;Insumos;30-1;"Taller Sur, S.A.";30-2;;;;Varios;',
  )
})

test('the CSV file of the list has a translated header and untranslated values', () => {
  const { lines } = createCheckListCsv(
    [sampleCheck(1, { numero: null, importe: null, conciliado: true })],
    '2026-06-18',
    en,
  )
  // The missing number falls back to 'c-1'. The two semicolons at the end belong to the empty
  // concept and the empty amount.
  expect(lines.map((cells) => cells.join(';'))).toEqual([
    'Maturity;Issued;Term (days);Entity;Number;Type;Direction;Status;Reconciled;Payee;Payee Tax ID;Issuer;Issuer Tax ID;Concept;Amount',
    '2026-07-18;2026-06-18;30;Banco Galicia;c-1;CPD;recibido;En custodia;SI;Insumos;30-1;Taller Sur;30-2;;',
  ])
})

test('the clipboard text leaves out empty fields, except type, dates and amount', () => {
  const bare = sampleCheckDetail({
    direccion: null,
    tipo: null,
    fecha: null,
    importe: null,
    emitido_a: null,
    conciliado: true,
  })
  // The payee's document is still set in this check, but disappears along with the missing name.
  expect(formatCheckForClipboard(bare, es).split('\n')).toEqual([
    'Banco Galicia · 1',
    'Estado: En custodia (Conciliado)',
    'Tipo: —',
    'Vencimiento: —',
    'Emisión: 18/06/2026 (30d)',
    'Importe: —',
    'Emisor: Taller Sur, S.A. (30-2)',
  ])
})
