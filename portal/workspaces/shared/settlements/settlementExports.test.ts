import { expect, test } from 'vitest'
import { formatCsv } from '#locale/csv.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { settlementDetailTexts } from '#locale/texts/settlementDetail.ts'
import { textsIn } from '#locale/translate.ts'
import { sampleSettlementDetail } from './settlement.fixture.ts'
import { createSettlementCsv, formatSettlementForClipboard } from './settlementExports.ts'

const t = textsIn('es', analyticsTexts, settlementDetailTexts)
const record = sampleSettlementDetail({ platform: 'pay', comprobante: '12/7 A' })

test('the clipboard text has two tables, one below the other', () => {
  expect(formatSettlementForClipboard(record, t).split('\n')).toEqual([
    'Entidad\tComprobante\tPago\tSucursal\tTarjeta\tBruto\tComisiones\tImpuestos\tAlícuota %\tNeto',
    'GetNet\t12/7 A\t2026-06-18\tLanús\tVisa\t1000.00\t30.00\t20.00\t5.00%\t950.00',
    '',
    'Concepto\tCategoría\tJurisdicción\tBase\tAlícuota %\tImporte',
    'Retención de IIBB\tRetención\tCórdoba\t1000.00\t2.00%\t20.00',
    'Ajuste; mayo\t\t\t\t\t-4.50',
  ])
})

test('the CSV file has decimal points, plain negative amounts and a file name that every system accepts', () => {
  const { name, lines } = createSettlementCsv(record, t)
  expect(name).toBe('liquidacion_pay_12_7_A.csv')
  expect(formatCsv(lines, 'semicolonPoint').split('\r\n')).toEqual([
    '\uFEFFTipo;Concepto / Cupon;Detalle;Fecha;Base;Alícuota %;Importe',
    'Resumen;GetNet · 12/7 A;Lanús;18/06/2026;1000.00;5.00;950.00',
    'Retención;Retención de IIBB;Córdoba;18/06/2026;1000.00;2.00;20.00',
    ';"Ajuste; mayo";;18/06/2026;;;-4.50',
    'Venta;71;Lanús · Visa · 3c;09/06/2026;;;1200.00',
    'Venta;op-2;Visa;;;;-200.00',
  ])
})

test('without permission to see taxes, the exports contain sales but no fees, taxes or rates', () => {
  const closed = sampleSettlementDetail({ puede_ver_impuestos: false, comprobante: null, neto: null })
  expect(formatSettlementForClipboard(closed, t).split('\n').slice(1)).toEqual([
    'GetNet\tliq-1\t2026-06-18\tLanús\tVisa\t1000.00\t',
  ])
  const [, summary, ...others] = createSettlementCsv(closed, t).lines
  expect(summary?.slice(-3)).toEqual(['1000.00', '', ''])
  expect(others.map(([kind]) => kind)).toEqual(['Venta', 'Venta'])
})
