import { expect, test } from 'vitest'
import { formatCsv } from '#locale/csv.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { currentAccountTexts } from '#locale/texts/currentAccounts.ts'
import { textsIn } from '#locale/translate.ts'
import { LATE, sampleAccount, sampleStatement, UNDATED } from './accounts.fixture.ts'
import { createAccountsCsv } from './createAccountsCsv.ts'
import { formatStatementForClipboard } from './statement/formatStatementForClipboard.ts'

const texts = (language: 'es' | 'en') => textsIn(language, analyticsTexts, currentAccountTexts)
const linesOf = (text: string) => text.replaceAll('\u00a0', ' ').split('\n')

test('the summary marks overdue documents and omits missing data', () => {
  expect(linesOf(formatStatementForClipboard(sampleStatement([LATE, UNDATED]), 'clientes', texts('es')))).toEqual([
    'Estado de cuenta corriente (Cliente): Alba (CUIT 30-71234567-1)',
    'Saldo pendiente: $ 1.700,00',
    'Vencido: $ 1.500,00',
    '',
    '• FA 0001 (10/09/2026 · vto 10/10/2026): $ 1.500,00 [41d atraso]',
    '• FA 0002 (10/09/2026): $ 200,00',
  ])
  const inTerm = sampleStatement([], { cuit: null, vencido: 0, moneda: 'USD' })
  expect(linesOf(formatStatementForClipboard(inTerm, 'proveedores', texts('en')))).toEqual([
    'Supplier account statement: Alba',
    'Outstanding balance: USD 1.700,00',
    '',
  ])
})

test('the CSV file has unformatted numbers, and quotes only where necessary', () => {
  const rows = [sampleAccount('Ríos; "Hnos"', { cuit: null, saldo: -20.75 })]
  const { lines, dialect = 'comma' } = createAccountsCsv(rows, 'clientes', 'ARS', texts('es'))
  expect(linesOf(formatCsv(lines, dialect))).toEqual([
    'Nombre,CUIT,Moneda,Facturado,Cobrado/Pagado,Saldo,Vencido,Comprobantes abiertos',
    '"Ríos; ""Hnos""",,ARS,5000,3300,-20.75,1500,2',
  ])
})
