import { expect, test } from 'vitest'
import { cardReconciliationTexts } from '#locale/texts/cardReconciliation.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { textsIn } from '#locale/translate.ts'
import { createAttentionLists, filterAttentionItems, groupByOrigin } from './attention/attentionLists.ts'
import { matchExplanation } from './matches/matchLabels.ts'
import { periodForPreset } from './periods.ts'
import { SAMPLE_PERIOD, sampleMatch } from './samples.fixture.ts'

const { pendientes } = createAttentionLists(SAMPLE_PERIOD.detalle)

test.each([
  ['30', '2026-02-28', '2026-01-30', '2026-02-28'],
  ['60', '2026-02-28', '2025-12-31', '2026-02-28'],
  ['mes', '2026-01-15', '2025-12-01', '2025-12-31'],
] as const)('the preset %s on %s', (preset, today, desde, hasta) => {
  expect(periodForPreset(preset, today)).toEqual({ preset, desde, hasta })
})

test('origins are sorted by their number of rows, then by their total amount', () => {
  expect(groupByOrigin(pendientes)).toEqual([
    { origin: 'Payway', count: 2, cents: 30 },
    { origin: '—', count: 1, cents: -900_000 },
    { origin: 'GetNet', count: 1, cents: 120_000 },
  ])
})

test.each([
  ['$ 1.200', undefined, [1]],
  [' PAYWAY ', undefined, [3, 4]],
  ['02/03/2026', '—', [2]],
  ['null', undefined, []],
])('the search for "%s" in the origin %s', (search, origin, numbers) => {
  expect(filterAttentionItems(pendientes, search, origin)).toMatchObject(
    numbers.map((liquidacion) => ({ row: { liquidacion } })),
  )
})

const EXACT = 'O líquido da liquidação é igual ao crédito'
const three = Array(3).fill({ etiqueta: 'Payway' })

test.each([
  [{ dias: null }, EXACT],
  [{ dias: 0 }, `${EXACT} no mesmo dia.`],
  [{ dias: 1 }, `${EXACT} no dia seguinte.`],
  [{ dias: 5 }, `${EXACT} 5 dias depois.`],
  [{ dias: -2 }, `${EXACT} com data anterior (o cartão informou antes).`],
  [{ tipo: 'factura_debito' }, 'O débito é pelo total da nota fiscal.'],
  [{ regla: 'total_del_dia', lados_a: three }, '3 liquidações do dia somam o crédito.'],
  [{ regla: 'constructor' }, 'Relacionamos os movimentos segundo os critérios desta comparação.'],
])('the explanation of %j', (fields, sentence) => {
  expect(matchExplanation(sampleMatch('a', fields), textsIn('pt', cardReconciliationTexts, commonTexts))).toBe(sentence)
})
