/*
 * Pins down the messages and the order of the design and row checks, the cleaned design that
 * validation returns, and the column titles of the CSV table. Small helpers build a one-layer bar
 * design, and the cases override just the part they need. The table of errors goes through
 * visualizationSpec, so it covers the design, the rows and the match between both in the order in
 * which that function checks them.
 */
import { expect, test } from 'vitest'
import { widgetCsvTable } from '../widgetCsv.ts'
import { validateVisualizationDesign } from './validateDesign.ts'
import { visualizationSpec } from './visualizationSpec.ts'

const x = { field: 'dia', type: 'nominal' }
const y = { field: 'monto', type: 'quantitative' }
const ROWS = [{ dia: 'lunes', monto: 5 }]
/**
 * The spread replaces whole keys. A layer with its own encoding loses the default x and y, so a
 * case that still needs them has to name them again.
 */
const withLayer = (layer: object, rest?: object) => ({
  layers: [{ mark: 'bar', encoding: { x, y }, ...layer }],
  ...rest,
})
/**
 * Changes single properties of the y channel and keeps the others, so withY({ format: 'hex' })
 * still has a field and a type.
 */
const withY = (channel: object) => withLayer({ encoding: { x, y: { ...y, ...channel } } })
const TRAIL = withLayer({ mark: 'trail', encoding: { x, y, size: y } })

// If a design has two errors, the second one belongs to the next check.
test.each<[string, unknown, unknown?]>([
  ['El diseño necesita un objeto.', []],
  ['El diseño solo admite referencias a columnas', { layers: [], data: { url: '/api/board' } }],
  ['Definí al menos una capa de datos.', { layers: [], palette: 'neon' }],
  ['Elegí una marca visual válida.', withLayer({ mark: 'image', interpolate: 'linear' })],
  ['La interpolación lineal o escalonada', withLayer({ interpolate: 'linear', encoding: null })],
  ['El diseño solo admite referencias a columnas', withLayer({ encoding: { href: x } })],
  ['Cada capa necesita al menos un eje desde la fuente.', withLayer({ encoding: { x2: x } })],
  ['Un rango necesita ambos extremos.', withLayer({ mark: 'text', encoding: { x2: x, y } })],
  ['Las anotaciones toman su texto de una columna', withLayer({ mark: 'text', encoding: { y: {} } })],
  ['Indicá el tipo de cada columna.', withY({ type: 'geojson', zero: 1 })],
  ['zero debe ser booleano.', withY({ zero: null, format: 'hex' })],
  ['Formato desconocido.', withY({ format: 'hex', sort: 'up' })],
  ['Orden desconocido.', withY({ sort: 'up', field: '' })],
  ['Usá un nombre breve.', withY({ field: 'a'.repeat(121) })],
  ['La columna necesita un nombre simple.', withY({ field: 'datum.a', title: null })],
  ['La columna necesita un nombre simple.', withY({ field: '__proto__' })],
  ['La línea de grosor variable necesita', withLayer({ mark: 'trail', encoding: { x, y, size: x }, color: 'red' })],
  ['Usá un color sólido hexadecimal.', withLayer({ color: '#abc', opacity: 0 })],
  ['La dimensión visual está fuera del rango permitido.', withLayer({ opacity: 0.04 }, { palette: 'neon' })],
  ['Paleta desconocida.', withLayer({}, { palette: null, zoom: 1 })],
  ['zoom debe ser booleano.', withLayer({}, { zoom: 1, facet: null })],
  ['El diseño necesita un objeto.', withLayer({}, { facet: null, height: 641 })],
  ['La dimensión visual está fuera del rango permitido.', withLayer({}, { height: 641 }), {}],
  ['El procedimiento debe devolver {filas:', withLayer({}), {}],
  ['Cada celda debe ser texto, un número finito', withLayer({}), [{ monto: true }]],
  ['La columna monto tiene valores negativos.', TRAIL, [{ monto: -3 }]],
  ['La fuente no tiene la columna zona.', withLayer({}, { facet: { field: 'zona' } })],
  ['La columna monto contiene valores que no son números.', withLayer({}), [{ dia: 'lunes' }, { monto: '12' }]],
])('%s (%#)', (message, design, rows = ROWS) => {
  // toThrow with a string looks for it anywhere in the message, so the table can give just the
  // beginning. A case without a third value uses ROWS. The case with height 641 and {} as rows
  // shows that the design is checked before the rows.
  expect(() => visualizationSpec(design, rows)).toThrow(message)
})

test('a valid design is returned with trimmed names and without empty titles', () => {
  const design = withLayer(
    { title: null, opacity: 0.05, encoding: { y: { ...y, field: ' año total ' } } },
    { height: 640 },
  )
  // toStrictEqual also fails on keys that are present but undefined, so the null title must be
  // gone completely. The values 0.05 and 640 are accepted, while the table above rejects 0.04 and
  // 641.
  expect(validateVisualizationDesign(design)).toStrictEqual({
    layers: [{ mark: 'bar', opacity: 0.05, encoding: { y: { ...y, field: 'año total' } } }],
    height: 640,
  })
})

test('the CSV takes its column names from the design, or from their keys if there is no design', () => {
  // The two rows share no column, so the table needs the keys of both and has undefined where a
  // row lacks one.
  const filas = [{ fecha: '2026-03-01', montoTotal: 1.5 }, { 'monto_neto-final': 2 }]
  const data = { visualizacion: { filas } } as never
  const design = withLayer({ title: 'Ventas', encoding: { y: { ...y, field: 'montoTotal', title: 'Monto' } } })
  // The title of montoTotal joins the titles of its layer and its channel. The other two columns
  // are not in the design, so their titles come from their keys.
  expect(widgetCsvTable(data, { visualizacion: design as never })).toEqual([
    ['Fecha', 'Ventas · Monto', 'Monto neto final'],
    ['2026-03-01', 1.5, undefined],
    [undefined, undefined, 2],
  ])
  expect(widgetCsvTable(data)[0]).toEqual(['Fecha', 'Monto Total', 'Monto neto final'])
})
