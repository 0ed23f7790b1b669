import { expect, test } from 'vitest'
import type { SaleDetailRecord } from '#core/api/cardSaleRecords.ts'
import type { PromotionsSummary } from '#core/api/promotionRecords.ts'
import { formatCsv } from '#locale/csv.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { promotionsTexts } from '#locale/texts/promotions.ts'
import { textsIn } from '#locale/translate.ts'
import { operationAsText } from './operation/operationAsText.ts'
import { oneOperation, operation, PLAN } from './promotions.fixture.ts'
import { filtersForPlan, type PromotionsView } from './promotionsControls.ts'
import { costParts, monthWidth } from './shares.ts'
import { promotionsFile } from './views/promotionsFile.ts'

const t = textsIn('es', analyticsTexts, promotionsTexts)
const NAME = PLAN.plan_nombre

test.each<[PromotionsView, boolean, string[]]>([
  [
    'planes',
    true,
    [
      'Plan,Tarjeta,Entidad,Tasa %,Vendido,Costo total,Alícuota %,Desvíos,Ops.',
      `${NAME},Visa,GetNet,10,1000,-133.1,13.31,1,1`,
    ],
  ],
  ['planes', false, ['Plan,Tarjeta,Entidad,Tasa %,Vendido,Ops.', `${NAME},Visa,GetNet,10,1000,1`]],
  ['sucursal', false, ['sucursal,Vendido,Part. %,Ops.', 'Centro,1000,100.0,1']],
  [
    'evolucion',
    false,
    ['Fecha,Entidad,Sucursal,Tarjeta,Plan,Vendido', ...Array(2).fill(`2026-06-10,GetNet,,Visa,${NAME},1000`)],
  ],
])('the file of %s, with costs: %s', async (view, seesCosts, expected) => {
  const file = await promotionsFile(view, oneOperation(seesCosts), async () => [operation(1), operation(2)], t)
  expect([file.name, formatCsv(file.lines, file.dialect ?? 'tabs')]).toEqual([
    `promociones-${view}.csv`,
    expected.join('\n'),
  ])
})

test.each([
  [true, ['-100', '-21', '-10', '13.31']],
  [false, []],
])("an operation's copy has its signed costs only with the permission: %s", (puede_ver_impuestos, costs) => {
  const sale = { plataforma_nombre: 'GetNet', fecha: '2026-06-10', ext_id: 'op-1', bruto: 1000, puede_ver_impuestos }
  const [titles = '', values = ''] = operationAsText(operation(1), sale as SaleDetailRecord, t).split('\n')
  expect(values.split('\t')).toEqual(['GetNet', '2026-06-10', NAME, '', '', 'op-1', '', '1000', ...costs])
  expect(titles.split('\t')).toHaveLength(8 + costs.length)
})

test('a plan without card or instalments picks its platform, and the sales without instalments', () => {
  const { plataforma, ...picks } = filtersForPlan({ ...PLAN, tarjeta: 'Sin tarjeta', cuotas: null })
  expect([plataforma?.clave, picks]).toEqual([PLAN.plataforma, { cuotas: { clave: 'sin_cuotas', nombre: NAME } }])
})

test('the cost structure joins both VATs, whatever their sign, and drops what cost nothing', () => {
  const parts = costParts({ ...(oneOperation().resumen as PromotionsSummary), iva_tasa_directa: 4, tasa_directa: 0 })
  expect(parts.map(({ id, share }) => `${id} ${share}`)).toEqual(['cf 80', 'iva 20'])
})

test("a dear month shortens every month's bar, but none below a stub", () => {
  const months = [1000, 1].map((bruto) => ({
    mes: '',
    bruto,
    operaciones: 1,
    costo_total: -bruto / 2,
    alicuota_efectiva: 50,
  }))
  expect(months.map((month) => monthWidth(month, months))).toEqual([50, 6])
})
