import { expect, test } from 'vitest'
import type { Amount, WidgetPayload } from '#core/api/widgetRecords.ts'
import {
  buildSeriesModel,
  INITIAL_CHOICES,
  type SeriesChoices,
  type SeriesInput,
  toChartRows,
} from './charts/buildSeriesModel.ts'
import { formatAxisLabel, roundAxisRange } from './charts/chartDefaults.ts'
import { seriesColors, seriesPalette } from './charts/colors.ts'
import { computeWaterfallBars } from './charts/computeWaterfallBars.ts'
import { fnv1aBase36, widgetSourceKey } from './hashes.ts'
import { colorClassOfChange } from './sourceLabels.ts'
import { formatShare, widgetValueFormat } from './valueFormats.ts'
import { safeDownloadName, vistaUrl } from './vistaSupport.ts'
import { widgetCsv } from './widgetCsv.ts'

test('hashes and series colors never change, whatever the order of the names or keys', () => {
  expect([fnv1aBase36(undefined), fnv1aBase36({})]).toEqual(['1yz14zp', 'nf0rvp'])
  const names = ['Retenciones', 'IVA', 'Percepciones']
  for (const colors of [seriesColors(names), seriesColors(names.toReversed())]) {
    expect(names.map((name) => seriesPalette.indexOf(colors.get(name) ?? ''))).toEqual([3, 2, 5])
  }
  expect(new Set(seriesColors([...'abcdefghi']).values()).size).toBe(8)
  expect(widgetSourceKey({ periodo: '7d', visual: {}, agrupar: 'mes' })).toBe(
    widgetSourceKey({ agrupar: 'mes', periodo: '7d' }),
  )
})

test.each<[WidgetPayload, string[]]>([
  [{ claves: ['-5'], series: [{ nombre: '=A"1', valores: [] }] }, [`"Período","'=A""1"`, `"'-5",""`]],
  [
    { bruto: 10.5, pasos: [{ clave: 'IVA', valor: -5 }] },
    ['"Concepto","Importe"', '"Bruto","10.5"', '"IVA","-5"', '"Neto",""'],
  ],
  [
    { puntos: [{ clave: 'a', valor: 1 }], comparacion: { valores: [2] } },
    ['"Período o categoría","Valor","Período anterior"', '"a","1","2"'],
  ],
  [
    { puntos: [undefined, 'USD'].map((moneda) => ({ clave: 'a', valor: 1, moneda })) },
    ['"Período o categoría","Valor","Moneda"', '"a","1","ARS"', '"a","1","USD"'],
  ],
  [
    { puntos: [{ clave: 'IVA', valor: 1, porcentaje_bruto: null, moneda: 'USD' }] },
    ['"Concepto","Importe","Bruto relacionado","% sobre el bruto","Moneda"', '"IVA","1","","","USD"'],
  ],
])('the CSV of %j', (data, lines) => {
  expect(widgetCsv(data)).toBe(`\uFEFF${lines.join('\r\n')}`)
})

test('the source determines the currency of figures and the color of a change', () => {
  const sources = [{ moneda: 'USD' }, { moneda: 'USD', tipo_cambio: 'mep' }, { metrica: 'cantidad' }]
  expect(sources.map((source) => widgetValueFormat(source)(1200).replace('\u00a0', ' '))).toEqual([
    'USD 1.200,00',
    '$ 1.200,00',
    '1.200',
  ])
  expect([0, 0.0004, 0.052, 0.256].map(formatShare)).toEqual(['0 %', '<0,1 %', '5,2 %', '26 %'])
  const rises = [{}, { origen: 'impuestos' }, { entidad: 'facturas', umbral: { peor: 'bajo' } }]
  expect(rises.map((fuente) => colorClassOfChange({ fuente }, 0.1))).toEqual(['text-ok', 'text-bad', 'text-ok'])
})

function modelOf(values: Amount[][], input: Partial<SeriesInput> = {}, view: Partial<SeriesChoices> = {}) {
  const series = values.map((valores, index) => ({ nombre: `serie ${index}`, valores }))
  return buildSeriesModel(
    { kind: 'columnas', xs: ['a', 'b', 'c'], series, fmt: String, ...input },
    { ...INITIAL_CHOICES, peak: true, ...view },
  )
}

test('costs show as rising columns, and their labels keep the sign', () => {
  const costs = modelOf([[-90, 20, -10]], { compare: { nombre: 'antes', valores: [-5] } })
  expect(toChartRows(costs)[0]).toEqual({ x: 0, s0: 90, previous: 5 })
  expect(costs.marks).toMatchObject([{ index: 0, label: '-90' }])
  expect(toChartRows(modelOf([[-90, 21, -10]]))[0]).toEqual({ x: 0, s0: -90 })
})

test('marks appear only on values that the chart shows at that height', () => {
  const values = [
    [1, 7, 7],
    [null, 2, 3],
  ]
  const marcas = [{ clave: 'c', serie: 'serie 1', texto: 'Promo' }, { clave: 'a', serie: 'serie 1' }, { clave: 'z' }]
  const labels = (...rest: [Partial<SeriesInput>?, Partial<SeriesChoices>?]) =>
    modelOf(values, ...rest).marks.map(({ index, label }) => `${index}: ${label}`)
  expect(labels({ visual: { marcas } })).toEqual(['2: Promo · 3', '1: 7'])
  expect(labels({ visual: { marcas }, stacked: true })).toEqual([])
  expect(labels({ stacked: true }, { hidden: new Set(['serie 0']) })).toEqual(['2: 3'])
  expect(modelOf([[null, null]]).marks).toEqual([])
  expect(modelOf([[1]], {}, { hidden: new Set(['serie 0']) }).visible).toHaveLength(1)
})

test.each([
  [0, 42e6, 0, 60e6],
  [-120, 610, -250, 750],
  [0, 0, 0, 4],
  [0, 5, 0, 8],
  [900, 900, 0, 1000],
  [700_000, 1_117_000, 600_000, 1_200_000],
  [1450, 1480, 1450, 1490],
  [999_800, 1_000_300, 990_000, 1_030_000],
])('an axis from %d to %d runs in round steps from %d to %d', (least, most, from, to) => {
  expect(roundAxisRange([least, most])).toEqual([from, to])
})

test('an axis shows periods in full, and shortens long names to fit', () => {
  expect(['2026-06-15', '2026-06', 'Quilmes'].map((key) => formatAxisLabel(key, 20))).toEqual([
    '15/06/2026',
    'jun 26',
    'Quilmes',
  ])
  expect([20, 110, 300].map((step) => formatAxisLabel('Distribuidora del Litoral', step))).toEqual([
    'Distribui…',
    'Distribuidora d…',
    'Distribuidora del Litoral',
  ])
})

test('in a waterfall that crosses zero, every bar stays inside its row', () => {
  const steps = [
    { clave: 'a', valor: 0 },
    { clave: 'b', valor: -200 },
  ]
  expect(computeWaterfallBars({ clave: 'bruto', valor: 100 }, steps, { clave: 'neto', valor: -50 })).toMatchObject([
    { kind: 'total', left: 50, width: 50 },
    { kind: 'mas', left: 99.4, width: 0.6 },
    { kind: 'menos', left: 0, width: 100 },
    { kind: 'total', left: 25, width: 25 },
  ])
})

test("a page's URL has no empty parameters, and its downloads have safe names", () => {
  expect(vistaUrl('a/b', { periodo: '' }, 0)).toBe('/api/widgets/a%2Fb/vista')
  expect(vistaUrl('a', { periodo: '7d' }, 'x1', 2)).toBe('/api/widgets/a/vista?periodo=7d&_v=x1&_r=2')
  expect(['../a:\nb.csv', '..'].map(safeDownloadName)).toEqual(['_a_b.csv', 'datos.csv'])
})
