/*
 * Tests the Vega-Lite specification that visualizationSpec builds from small designs and rows:
 * axis ranges, dates, sizes, legends, category order and bars that share a place. Most cases look
 * at the specification itself. Where the result depends on how Vega-Lite merges layers, the case
 * compiles it and looks at the Vega output. Expected sizes follow from the default width of 800
 * unless a case passes another.
 */
import { compile } from 'vega-lite'
import { expect, test } from 'vitest'
import { sampleDays } from '../widgets.fixture.ts'
import { visualizationSpec } from './visualizationSpec.ts'

const x = { field: 'fecha', type: 'temporal' }
const y = { field: 'monto', type: 'quantitative' }
const BARS = { layers: [{ mark: 'bar', encoding: { x, y } }] }
const daily = (length: number) => sampleDays(length).map((fecha) => ({ fecha, monto: 1 }))

// The room at an end is 6% of the span. From 0 to 150 that is 9, so the axis ends at 159; without
// zero the span from 50 to 150 adds 6 at both ends. The end at zero gets no room. For a single
// value, 6% of the value itself is used: 100 gives 94 to 106, and the null is ignored.
test.each([
  [[50, 150], undefined, [0, 159]],
  [[50, 150], false, [44, 156]],
  [[-20, -10], undefined, [-21.2, 0]],
  [[100, null], false, [94, 106]],
])('the axis for the values %j with `zero` %s has the range %j', (values, zero, domain) => {
  const rows = values.map((monto) => ({ monto }))
  expect(visualizationSpec({ layers: [{ mark: 'point', encoding: { y: { ...y, zero } } }] }, rows)).toMatchObject({
    layer: [{ encoding: { y: { stack: null, scale: { domain } } } }],
  })
})

// Midnight in Buenos Aires is 03:00 UTC. Half a day before July 2 is therefore July 1 at 15:00
// UTC, and half a day after July 3 starts is July 3 at 15:00 UTC.
test('dates without a time are days in Buenos Aires with half a day of room, and a single time of day adds the hours', () => {
  const scale = { domain: ['2025-07-01T15:00:00.000Z', '2025-07-03T15:00:00.000Z'] }
  // The second set writes the same two days with the day first, and its first row has no amount,
  // yet its date still counts for the range.
  for (const rows of [daily(2), [{ fecha: '02/07/2025' }, { fecha: '03/07/2025', monto: 1 }]]) {
    expect(visualizationSpec(BARS, rows)).toMatchObject({
      layer: [{ encoding: { x: { scale, axis: { format: '%d-%m-%Y' } } } }],
    })
  }
  expect(visualizationSpec(BARS, [...daily(2), { fecha: '2025-07-04T10:30:00Z' }])).toMatchObject({
    layer: [{ encoding: { x: { axis: { format: '%d-%m-%Y %H:%M' } } } }],
  })
})

test('a date column without a single date causes an error, not an empty chart', () => {
  const weeks = (...fechas: string[]) => fechas.map((fecha) => ({ fecha, monto: 1 }))
  expect(() => visualizationSpec(BARS, weeks('2026-S12', '2026-S13'))).toThrow(
    'La columna elegida para las fechas no tiene ninguna fecha.',
  )
  // One readable date is enough, so a stray text among dates does not stop the chart.
  expect(() => visualizationSpec(BARS, weeks('ayer', '2026-03-02'))).not.toThrow()
})

test('plots, panels, bars and labels adapt to the available width', () => {
  const faceted = { ...BARS, facet: { field: 'monto' } }
  const named = { layers: [{ mark: 'bar', encoding: { x: { ...x, type: 'nominal' }, y } }] }
  const labels = (axis: object) => ({ layer: [{ encoding: { x: { axis } } }] })
  // The plot is 800 - 90 = 710 wide. For 100 days, 710 / 100 * 0.55 is about 3.9, which is raised
  // to the minimum of 4.
  expect(visualizationSpec(BARS, daily(100))).toMatchObject({ width: 710, layer: [{ mark: { size: 4 } }] })
  // For 5 days the same formula gives about 78, which is cut to the maximum of 30.
  expect(visualizationSpec(BARS, daily(5))).toMatchObject({ layer: [{ mark: { size: 30 } }] })
  // Two panels share the width: 800 / 2 - 90 = 310. At a width of 500 there is one panel per line,
  // with 500 - 90 = 410.
  expect(visualizationSpec(faceted, daily(5))).toMatchObject({ columns: 2, spec: { width: 310 } })
  expect(visualizationSpec(faceted, daily(5), 500)).toMatchObject({ columns: 1, spec: { width: 410 } })
  // Nine names fit horizontally. From ten on they are tilted and all are shown, until there are so
  // many, as with 60, that Vega may drop overlapping ones again.
  expect(visualizationSpec(named, daily(9))).toMatchObject(labels({ labelAngle: 0, labelOverlap: true }))
  expect(visualizationSpec(named, daily(10))).toMatchObject(labels({ labelAngle: -45, labelOverlap: false }))
  expect(visualizationSpec(named, daily(60))).toMatchObject(labels({ labelAngle: -45, labelOverlap: true }))
})

test('an axis names each layer once, even if layers are added over its lines', () => {
  const layer = (mark: string, title: string) => ({ mark, encoding: { x, y: { ...y, title } } })
  // Vega-Lite joins the titles of layers that share an axis. The line brings extra layers of its
  // own, so a title repeated on them would show up in the joined text, which is why the case
  // compiles the specification.
  const { spec } = compile(visualizationSpec({ layers: [layer('bar', 'Ventas'), layer('line', 'Promedio')] }, daily(3)))
  expect(spec.axes).toContainEqual(expect.objectContaining({ scale: 'y', title: 'Ventas, Promedio' }))
})

test('layers with the same name are labeled by their columns, and only the first one zooms', () => {
  const bars = (field: string) => ({ mark: 'bar', encoding: { x, y: { ...y, field, title: 'Ventas' } } })
  // Both channels are called "Ventas", which could not tell the layers apart in a legend, so the
  // names come from the fields instead. The first color is the start of the dark brand palette,
  // and the second is the layer's own.
  const design = { layers: [bars('ventas_brutas'), { ...bars('ventas_netas'), color: '#ABCDEF' }], zoom: true }
  const spec = visualizationSpec(design, [], 800, 'dark')
  const scale = { domain: ['ventas brutas', 'ventas netas'], range: ['#c0b5ff', '#ABCDEF'] }
  expect(spec).toMatchObject({
    layer: [
      { params: [{ name: 'explore' }], encoding: { color: { datum: 'ventas brutas', scale } } },
      { mark: { clip: true }, encoding: { color: { datum: 'ventas netas', scale } } },
    ],
  })
  // The layers share their x scale, so one zoom parameter moves them all.
  expect(spec).not.toHaveProperty('layer.1.params')
  // A single layer without a color column needs no legend, so no color channel is added.
  expect(visualizationSpec(BARS, [])).not.toHaveProperty('layer.0.encoding.color')
})

// Alphabetical order would put Diciembre before Septiembre, so the months need an explicit domain.
// The dates and hours have none, which leaves the sorting to Vega-Lite and puts 08:00 before 09:00
// although its row comes later.
test('an axis keeps months in the order of the rows, but sorts dates and hours', () => {
  const rows = [
    { mes: 'Septiembre', fecha: '2026-09', hora: '09:00', monto: 1 },
    { mes: 'Diciembre', fecha: '2026-12', hora: '08:00', monto: 2 },
  ]
  const specFor = (field: string) =>
    visualizationSpec({ layers: [{ mark: 'line', encoding: { x: { field, type: 'nominal' }, y } }] }, rows)
  expect(specFor('mes')).toHaveProperty('layer.0.encoding.x.scale.domain', ['Septiembre', 'Diciembre'])
  expect(specFor('fecha')).not.toHaveProperty('layer.0.encoding.x.scale')
  expect(specFor('hora')).not.toHaveProperty('layer.0.encoding.x.scale')
})

test('a month that is missing in the first series still has its place between the others', () => {
  // Neither store has all months. Adding names as they first appear would put Febrero after Abril,
  // so the order has to be merged from both lists.
  const months = { Quilmes: ['Enero', 'Marzo', 'Abril'], Lanús: ['Enero', 'Febrero', 'Marzo', 'Mayo'] }
  const rows = Object.entries(months).flatMap(([tienda, names]) => names.map((mes) => ({ tienda, mes, monto: 1 })))
  const encoding = { x: { field: 'mes', type: 'nominal' }, y, color: { field: 'tienda', type: 'nominal' } }
  const domain = ['Enero', 'Febrero', 'Marzo', 'Abril', 'Mayo']
  // toMatchObject compares the length of arrays, so the two empty objects also require exactly two
  // extra layers for the line.
  expect(visualizationSpec({ layers: [{ mark: 'line', encoding }] }, rows)).toMatchObject({
    layer: [{ encoding: { x: { scale: { domain } } } }, {}, {}],
  })
})

test('bars of several series at the same place stand side by side, below their labels', () => {
  const stores = { Quilmes: 1, Lanús: 2 }
  const rows = daily(2).flatMap((row) => Object.entries(stores).map(([tienda, monto]) => ({ ...row, tienda, monto })))
  const color = { field: 'tienda', type: 'nominal' }
  const specFor = (x: object) => {
    const labels = { mark: 'text', encoding: { x, y, text: y } }
    return visualizationSpec({ layers: [{ mark: 'bar', encoding: { x, y, color } }, labels] }, rows)
  }
  expect(specFor({ ...x, type: 'nominal' })).toHaveProperty('layer.0.encoding.xOffset')
  // The labels have no color column, but they must move with the bars, or they would all stand at
  // the middle of the group.
  expect(specFor({ ...x, type: 'nominal' })).toHaveProperty('layer.1.encoding.xOffset')
  // If the axis and the color use the same column, each place has just one bar, and an offset
  // would push it off its label.
  expect(specFor(color)).not.toHaveProperty('layer.0.encoding.xOffset')
  // A time axis has no bands to divide, so the bars get thinner instead: the maximum of 30 is
  // shared by two stores.
  expect(specFor(x)).toHaveProperty('layer.0.mark.size', 15)
})

test('bars are only as thin as the place with the most series requires', () => {
  const sellers = { Norte: ['Ana'], Sur: ['Beto', 'Caro'], Este: ['Dani'] }
  const rows = Object.entries(sellers).flatMap(([zona, names]) => names.map((quien) => ({ zona, quien, monto: 1 })))
  const encoding = { y: { field: 'zona', type: 'nominal' }, x: y, color: { field: 'quien', type: 'nominal' } }
  const spec = visualizationSpec({ layers: [{ mark: 'bar', encoding }] }, rows)
  // There are four sellers, but no zone has more than two of them. Two slots are enough, while
  // four would make the bars half as thick.
  expect(spec).toHaveProperty('layer.0.encoding.yOffset.scale.domain', [0, 1])
})

// The bar behind is always 5. An opaque pair stands side by side if the front value is smaller,
// but not if it is equal or on the other side of zero. Behind a pale bar, a smaller front value
// reads as a part of it and stays in front, while a larger one would cover it.
test.each([
  ['smaller costs', 3, 1, true],
  ['expenses below the axis', -3, 1, false],
  ['highlighted values', 5, 1, false],
  ['the paid part of a pale total', 3, 0.3, false],
  ['this year above a pale last year', 7, 0.3, true],
])(
  'bars of two columns with %s (%d beside 5, opacity %d) stand side by side: %s',
  (_, front, opacity, isSideBySide) => {
    const bars = (field: string) => ({ mark: 'bar', encoding: { x: { ...x, type: 'nominal' }, y: { ...y, field } } })
    const layers = [{ ...bars('behind'), opacity }, bars('front')]
    const spec = visualizationSpec({ layers }, [{ fecha: '2026-09', behind: 5, front }])
    expect(JSON.stringify(spec).includes('"xOffset"')).toBe(isSideBySide)
  },
)

test('an axis labels exactly its dates if there are only a few', () => {
  const months = ['2026-11-01', '2026-12-01'].map((fecha) => ({ fecha, monto: 1 }))
  // Date reads a time without an offset as local, so the expected labels are at midnight of the
  // local time zone.
  const values = months.map(({ fecha }) => new Date(`${fecha}T00:00`).toISOString())
  expect(visualizationSpec(BARS, months)).toHaveProperty('layer.0.encoding.x.axis.values', values)
  expect(visualizationSpec(BARS, daily(90))).not.toHaveProperty('layer.0.encoding.x.axis.values')
})

test('bars of consecutive days do not cover each other, even if there are only a few in a year', () => {
  const rows = ['2026-01-05', '2026-01-06', '2026-03-30'].map((fecha) => ({ fecha, monto: 1 }))
  // January 5 to March 30 are 85 days, so a day is about 8.4 wide and a bar about 4.6. Counting
  // just the three dates would give the maximum of 30, and neighboring days would overlap.
  expect(visualizationSpec(BARS, rows)).toHaveProperty('layer.0.mark.size', expect.closeTo((710 / 85) * 0.55))
})

test('bars that are colored by a column are drawn with the colors of two lines beside them', () => {
  const line = (title: string) => ({ mark: 'line', title, encoding: { x, y } })
  const bars = { mark: 'bar', encoding: { x, y, color: { field: 'tienda', type: 'nominal' } } }
  // The last row has no store and a null amount. The expected color domain shows that it must not
  // add an entry of its own.
  const rows = [...daily(2).map((row) => ({ ...row, tienda: 'Quilmes' })), { fecha: '2026-03-09', monto: null }]
  const { spec } = compile(visualizationSpec({ layers: [bars, line('Meta'), line('Techo')] }, rows))
  // All layers share one color scale. Without "Quilmes" in the domain beside the names of the
  // lines, the bars would have no place in it.
  expect(spec.scales).toContainEqual(expect.objectContaining({ name: 'color', domain: ['Meta', 'Techo', 'Quilmes'] }))
})
