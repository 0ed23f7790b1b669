/*
 * Tests the rules for promotions that are easy to break unnoticed: which columns an export may
 * contain, how a clicked plan becomes filters, and how cost shares and month bars are calculated.
 * The cases start from the shared fixture, whose costs are negative, so handling of the sign is
 * tested along the way.
 */
import { expect, test } from 'vitest'
import type { SaleDetailRecord } from '#core/api/cardSaleRecords.ts'
import type { PromotionsSummary } from '#core/api/promotionRecords.ts'
import { formatCsv } from '#locale/csv.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { promotionsTexts } from '#locale/texts/promotions.ts'
import { textsIn } from '#locale/translate.ts'
import { formatOperationForClipboard } from './operation/formatOperationForClipboard.ts'
import { PLAN, sampleOperation, samplePromotionsData } from './promotions.fixture.ts'
import { filtersForPlan, type PromotionsView } from './promotionsControls.ts'
import { calculateCostShares, monthBarPercent } from './shares.ts'
import { createPromotionsCsv } from './views/createPromotionsCsv.ts'

const t = textsIn('es', analyticsTexts, promotionsTexts)
const NAME = PLAN.plan_nombre

// Without permission, the plans file loses three columns: total cost, rate and outliers. The
// months file lists operations, not months, so its row appears once for each of the two operations
// from the loader below.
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
])('the CSV file of %s, with costs: %s', async (view, seesCosts, expected) => {
  const file = await createPromotionsCsv(
    view,
    samplePromotionsData(seesCosts),
    async () => [sampleOperation(1), sampleOperation(2)],
    t,
  )
  expect([file.name, formatCsv(file.lines, file.dialect ?? 'tabs')]).toEqual([
    `promociones-${view}.csv`,
    expected.join('\n'),
  ])
})

test.each([
  [true, ['-100', '-21', '-10', '13.31']],
  [false, []],
])(
  'the clipboard text of an operation contains its costs, with their sign, only with permission: %s',
  (puede_ver_impuestos, costs) => {
    // The operation carries its costs in both cases, so the flag on the sale decides whether they
    // are copied.
    const sale = { plataforma_nombre: 'GetNet', fecha: '2026-06-10', ext_id: 'op-1', bruto: 1000, puede_ver_impuestos }
    const [titles = '', values = ''] = formatOperationForClipboard(
      sampleOperation(1),
      sale as SaleDetailRecord,
      t,
    ).split('\n')
    expect(values.split('\t')).toEqual(['GetNet', '2026-06-10', NAME, '', '', 'op-1', '', '1000', ...costs])
    // Eight columns do not depend on the permission. Counting the titles makes sure that each
    // value has one.
    expect(titles.split('\t')).toHaveLength(8 + costs.length)
  },
)

test('clicking a plan without card and installments filters by its platform and by sales without installments', () => {
  // "Sin tarjeta" counts as no card, so picks must hold nothing but cuotas. With no number to
  // build a name like "3x", the filter takes the plan's name.
  const { plataforma, ...picks } = filtersForPlan({ ...PLAN, tarjeta: 'Sin tarjeta', cuotas: null })
  expect([plataforma?.clave, picks]).toEqual([PLAN.plataforma, { cuotas: { clave: 'sin_cuotas', nombre: NAME } }])
})

test('the cost structure adds up both VAT amounts, whatever their sign, and leaves out parts without a cost', () => {
  // VAT is 21 + 4 = 25 and financing is 100, so of 125 they make 20 and 80 percent. The fee of 0
  // and the null campaign charge drop out.
  const parts = calculateCostShares({
    ...(samplePromotionsData().resumen as PromotionsSummary),
    iva_tasa_directa: 4,
    tasa_directa: 0,
  })
  expect(parts.map(({ id, share }) => `${id} ${share}`)).toEqual(['cf 80', 'iva 20'])
})

test('a month with high costs shortens the bars of all months, but none below a minimum', () => {
  // The costs are 500 and 0.5. Four times 500 is 2000, more than the highest sales, so 1000 fills
  // 50 percent. The month with sales of 1 rounds to 0 and is raised to 6.
  const months = [1000, 1].map((bruto) => ({
    mes: '',
    bruto,
    operaciones: 1,
    costo_total: -bruto / 2,
    alicuota_efectiva: 50,
  }))
  expect(months.map((month) => monthBarPercent(month, months))).toEqual([50, 6])
})
