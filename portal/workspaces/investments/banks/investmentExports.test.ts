/*
 * Runs both CSV builders and the clipboard formatter on the two bank positions of the fixture and
 * compares the complete output, line by line. The CSV cases pass the builder's lines through
 * `formatCsv`, so one comparison covers the header, the order of the cells, the quoting and the
 * empty cells.
 */
import { expect, test } from 'vitest'
import { formatCsv } from '#locale/csv.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { investmentTexts } from '#locale/texts/investments.ts'
import { textsIn } from '#locale/translate.ts'
import { AT_THE_BANKS, DEPOSIT, FUND } from '../investments.fixture.ts'
import { createHistoryCsv, createPositionsCsv, formatPositionForClipboard } from './investmentExports.ts'

// The first expected line starts with a byte order mark. The fund name "Renta; corto plazo"
// contains the separator, so it has to come out in quotes.
test.each([
  [
    'inversiones_posiciones_ARS.csv',
    createPositionsCsv,
    [
      '\uFEFFBanco;Fondo;Clase;Estado;Moneda;Cuotapartes;Valor_Cuotaparte;Valor;Rendimiento;TNA;Vencimiento;Cuenta',
      'Galicia;"Renta; corto plazo";Clase B;Vigente;ARS;1000.123456;1.5;1500.20;-0.5;;;418',
      'Galicia;Plazo fijo;;Vigente;ARS;;;1000.00;;35.5;2026-07-01;',
    ],
  ],
  [
    'inversiones_historial_ARS.csv',
    createHistoryCsv,
    [
      '\uFEFFFecha;Banco;Fondo;Moneda;Cuotapartes;Valor_Cuotaparte;Valor;Rendimiento;TNA',
      '2026-06-18;Galicia;"Renta; corto plazo";ARS;1000.123456;1.5;1500.20;-0.5;',
    ],
  ],
])('%s', (name, fileOf, expected) => {
  // Neither builder sets a `dialect`, so the default applies in both cases.
  const { lines, dialect = 'semicolonPoint', ...file } = fileOf(AT_THE_BANKS)
  expect([file.name, ...formatCsv(lines, dialect).split('\r\n')]).toEqual([name, ...expected])
})

test.each([
  [
    FUND,
    'Galicia · Renta; corto plazo|Class / Status: Clase B|Reported value: $ 1.500,20|Shares: 1.000,123456|NAV: 1,5|Return: -0,50%|Account: 418',
  ],
  [
    DEPOSIT,
    'Galicia · Plazo fijo|Class / Status: Vigente|Reported value: $ 1.000,00|TNA: 35.50%|Opened: 01/06/2026|Maturity: 01/07/2026',
  ],
])('the clipboard text of $fondo contains only what the bank reported', (position, expected) => {
  const text = formatPositionForClipboard(position, 'ARS', textsIn('en', analyticsTexts, investmentTexts))
  // Formatted amounts contain non-breaking spaces. They are replaced so that the expected text can
  // be written with ordinary ones.
  expect(text.replaceAll('\u00a0', ' ').split('\n')).toEqual(expected.split('|'))
})
