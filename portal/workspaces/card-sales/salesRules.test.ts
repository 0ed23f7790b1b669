import { expect, test } from 'vitest'
import { formatCsv } from '#locale/csv.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { cardSalesTexts } from '#locale/texts/cardSales.ts'
import { textsIn } from '#locale/translate.ts'
import { groupPlansIntoTiers } from './overview/installmentTiers.ts'
import { createSaleCsv, formatSaleForClipboard } from './sale/saleExports.ts'
import { sampleInstallmentPlan, sampleSale, sampleSaleDetail } from './sales.fixture.ts'

const [es, en] = [textsIn('es', analyticsTexts, cardSalesTexts), textsIn('en', analyticsTexts, cardSalesTexts)]

test('a group adds up its installment plans, and its filter is named after the sales that it really shows', () => {
  const plans = [
    sampleInstallmentPlan(0, 100),
    sampleInstallmentPlan(1, 300),
    sampleInstallmentPlan(3, 200),
    sampleInstallmentPlan(2, 200),
    sampleInstallmentPlan(12, 200),
    sampleInstallmentPlan(null, null),
  ]
  expect(
    groupPlansIntoTiers(plans, 1000, es).map(({ share, ticket, drill }) => [share, ticket, drill.clave, drill.nombre]),
  ).toEqual([
    [40, 200, 'contado', 'Contado / 1 pago'],
    [40, 200, 'p3', '3 cuotas'],
    [20, 200, 'p12', '7 o más cuotas'],
    [0, null, 'pnull', 'Sin plan informado'],
  ])
})

test('the clipboard text contains costs only if the record allows it', () => {
  expect(formatSaleForClipboard(sampleSaleDetail(), es).split('\n')[1]).toBe(
    'GetNet\t2026-06-10\t1\tCentro\tVisa\t3\t31\t7788\t1200.00\t67.20\t5.60%\t9001 (2026-06-18)',
  )
  const refund = sampleSaleDetail({ puede_ver_impuestos: false, liquidacion: null, bruto: -5, cupon: null, lote: null })
  expect(formatSaleForClipboard(refund, en)).toBe(
    'Platform\tDate\tSlip\tStore\tCard\tInst.\tBatch\tAuth\tGross\tSettlement\n' +
      'GetNet\t2026-06-10\top-1\tCentro\tVisa\t3\t\t7788\t-5.00\tPendiente',
  )
})

test('the CSV file has decimal points, quotes texts that contain separators, and has a file name that every system accepts', () => {
  const other = sampleSale(2, { tarjeta: '=1+1', fecha: null, cuotas: 0, bruto: null })
  const { name, lines } = createSaleCsv(
    sampleSaleDetail({ cupon: '12 / 3', tarjeta: 'Visa, oro', bruto: -9.5, hermanas: [other] }),
    es,
  )
  expect(name).toBe('venta_GetNet_12_3.csv')
  expect(formatCsv(lines, 'semicolonPoint').split('\r\n')).toEqual([
    '\uFEFFTipo;Cupón;Fecha;Tarjeta;Cuotas;Importe',
    'Operación;12 / 3;10/06/2026;"Visa, oro";3;-9.50',
    "Mismo lote;2;;'=1+1;0;",
  ])
})
