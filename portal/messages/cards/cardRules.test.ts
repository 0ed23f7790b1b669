import { expect, test } from 'vitest'
import type { SectionRecord } from '#core/api/boardRecords.ts'
import { formatCents, formatMoney } from '#locale/formatNumbers.ts'
import { buildPreviewTables } from '../documents/buildPreviewTables.ts'
import { objectCellText } from '../lists/objectCells.ts'
import { formatVouchersTotal, parseVouchers } from '../lists/vouchers.ts'
import { findReviewPage } from '../reconciliation/findReviewPage.ts'
import {
  normaliseReconciliationCard,
  normaliseReconciliationSide,
  type Reconciliation,
} from '../reconciliation/normaliseReconciliationCard.ts'

test.each([
  [
    [{ totalCentavos: 100 }, { totalCentavos: 250, moneda: 'ars' }, { totalCentavos: 900, error: 'No' }],
    formatCents(350),
  ],
  [
    [
      { totalCentavos: 100, moneda: 'USD' },
      { totalCentavos: 250, moneda: 'USD' },
    ],
    formatCents(350, 'USD'),
  ],
  [[{ totalCentavos: 100 }, { totalCentavos: 250, moneda: 'USD' }], undefined],
  [[{ totalCentavos: 100 }, {}, { totalCentavos: 900, error: 'No' }], undefined],
  [[{ totalCentavos: 900, error: 'No' }], undefined],
  [[{ totalCentavos: 100 }, { totalCentavos: 900, estado: 'Rechazada por ARCA' }], formatCents(100)],
])('the total of the vouchers %j is %s', (rows, total) => {
  expect(formatVouchersTotal(parseVouchers(rows))).toBe(total)
})

test.each([
  [0, { tipo: 'si_no' }, 'No'],
  ['true', { tipo: 'si_no' }, '—'],
  [1234.5, { tipo: 'formula', resultado: 'monto', moneda: 'USD' }, formatMoney(1234.5, 'USD')],
  [1234.12345678, { tipo: 'numero' }, '1.234,123457'],
  ['2026-02-30', { tipo: 'fecha' }, '2026-02-30'],
  [{ id: 1 }, { tipo: 'texto' }, '—'],
])('the cell %j in a column %j reads %s', (value, column, text) => {
  expect(objectCellText(value, { clave: 'x', nombre: 'x', ...column }, 'es')).toBe(text)
})

test.each([
  [{ total: 2000, con_pareja: 1999 }, 99],
  [{ total: 100, cruzados: 80, pendientes: 20 }, 80],
  [{ total: 7, con_pareja: 7 }, 100],
  [{ total: 0 }, 0],
  [{ total: 9, con_pareja: 1, pct_importe: 100 }, 100],
])('a side %j is reconciled to %d per cent', (side, percent) => {
  expect(normaliseReconciliationSide(side)?.percent).toBe(percent)
})

test.each([
  ['Ventas de Banco Galicia', ['ventas', 'bancaria'], '/s/bancaria?corrida=a%261'],
  ['Ventas de Tiendanube', ['bancaria', 'ventas'], '/s/ventas?corrida=a%261'],
  ['Payway', ['ventas'], '/s/ventas?corrida=a%261'],
  ['Ventas de Tiendanube', [], '/facturacion'],
  ['Payway', [], '/bancos/cuentas'],
])('%s, with the sections %j, is reviewed at %s', (nombre_a, kinds, url) => {
  const card = normaliseReconciliationCard({ titulo: '', nombre_a, a: { total: 1 }, b: { total: 1 } }) as Reconciliation
  const sections = kinds.map((id) => ({ id, titulo: id, widgets: [{ tipo: `conciliacion_${id}` }] }) as SectionRecord)
  expect(findReviewPage(card, sections, 'a&1').url).toBe(url)
})

test.each([
  [
    { cabecera: { A: 1, LINEA: 0, B: { C: null } }, lineas: [{ A: 2, LINEA: 1, D: 3 }] },
    {
      fields: [
        ['A', '1'],
        ['LINEA', '0'],
        ['B › C', '—'],
      ],
      columns: ['LINEA', 'D'],
      lines: [['1', '3']],
    },
  ],
  [
    { cuerpo: { DocumentLines: [{ A: 1 }, null] } },
    { fields: [['DocumentLines', '2 renglones']], columns: ['A'], lines: [['1'], ['—']] },
  ],
])('previews what would be sent for %j', (preview, tables) => {
  expect(buildPreviewTables(preview)).toEqual(tables)
})
