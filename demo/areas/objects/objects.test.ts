/*
 * Checks the object tables, exchange rates and budget widget through the demo app's routes, and
 * the number parser directly. Most tests share one app and one administrator session, so what a
 * test writes stays for those after it. The date is fixed, and the expected budget months depend
 * on it. The last test builds its own app, because it changes the company's country.
 */
import { expect, test } from 'vitest'
import type {
  BudgetWidgetData,
  HistoryEntry,
  LatestRates,
  ObjectPendingChange,
  ObjectRows,
  RelatedRows,
} from '#core/api/objectRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'
import { parseNumber } from './values.ts'

const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
const admin = await signIn(app, 'admin')

// Three or more digits after the decimal mark are decimals, so '1,234' is 1.234 in es-AR, where
// '1.234' is 1234. In '1.5,123' the part before the comma is not a whole number, so the result is
// undefined.
test.each([
  ['1.234', 'es-AR', 1234],
  ['1,234', 'es-AR', 1.234],
  ['-0,125', 'es-AR', -0.125],
  ['1,234.5678', 'es-MX', 1234.5678],
  ['12.5', 'es-AR', 12.5],
  ['1.5,123', 'es-AR', undefined],
  ['doce', 'es-AR', undefined],
])('the typed number %s is parsed in %s as %s', (text, locale, number) =>
  expect(parseNumber(text, locale)).toBe(number),
)

test('a protected change waits for another user, and the history has every step', async () => {
  const row = '/objects/oportunidades/rows/oportunidades-1'
  const findRow = async (query = '') =>
    (await admin.read<ObjectRows>('GET', `/objects/oportunidades/rows?buscar=estadio${query}`)).filas[0]
  // The name changes at once, but the amount needs approval and only creates a pending change.
  expect(await admin.read('PATCH', row, { valores: { nombre: 'Estadio', monto: '1.000,25' } })).toMatchObject({
    pendiente_creado: true,
  })
  // One change is waiting, and the stored amount is still the old one.
  expect(await findRow()).toMatchObject({ pendientes: 1, valores: { monto: expect.not.closeTo(1000.25) } })

  // The seed has a change waiting for this table too, so the new one is taken from the end.
  const waiting = await admin.read<ObjectPendingChange[]>('GET', '/object-pending?objeto=oportunidades')
  const approve = async (name: string) =>
    (await (await signIn(app, name)).call('POST', `/object-pending/${waiting.at(-1)?.id}`, { aprobar: true })).status
  // The order matters: the requester is refused, then a user who lacks the permission; 'balances'
  // succeeds once, and the repeat finds the change gone.
  expect([
    await approve('admin'),
    await approve('locales'),
    await approve('balances'),
    await approve('balances'),
  ]).toEqual([403, 403, 200, 404])

  await admin.call('DELETE', row)
  // Removed rows are left out unless the query asks for them with bajas=1.
  expect(await findRow()).toBeUndefined()
  expect(await findRow('&bajas=1')).toMatchObject({ pendientes: 0, valores: { monto: 1000.25 } })
  await admin.call('POST', `${row}/restore`)
  const history = await admin.read<HistoryEntry[]>('GET', `${row}/history`)
  // Newest first: the name change and the approved amount are separate entries.
  expect(history.map(({ accion, desde }) => `${accion} ${desde}`)).toEqual([
    'restauracion pantalla',
    'baja pantalla',
    'cambio aprobacion',
    'cambio pantalla',
    'alta pantalla',
  ])
})

test('a test import stores nothing; the real one stores the valid rows, with formula, totals and relation', async () => {
  const file = {
    encabezados: ['DESTINO', 'Fecha', 'Camioneta', 'Km', 'Costo (ARS)', 'Otra'],
    filas: [
      ['Zzyzx', '1/6/2026', 'furgon ae 412 kd', 4, '1.000'],
      ['Zzyzx', 'ayer'],
      ['Zzyzx', '2026-06-02', null, '6'],
    ],
  }
  // One row per page, lowest km first, so the totals can be told apart from a sum over the page.
  const searchRows = () => admin.read<ObjectRows>('GET', '/objects/viajes/rows?buscar=zzyzx&orden=km&dir=asc&limite=1')
  // The heading counts as row 1, so 'ayer', in the second data row, is reported as row 3. The
  // column 'Otra' matches no field and maps to null.
  expect(await admin.read('POST', '/objects/viajes/import', file)).toMatchObject({
    validas: 2,
    mapeo: { 0: 'destino', 5: null },
    errores: [{ fila: 3 }],
  })
  expect((await searchRows()).total).toBe(0)
  await admin.call('POST', '/objects/viajes/import', { ...file, confirmar: true })
  // Both rows add up to 4 + 6 = 10 km, though the page has only the first, whose cost per km is
  // 1000 / 4 = 250.
  expect(await searchRows()).toMatchObject({
    total: 2,
    totales: { km: 10, costo: 1000 },
    filas: [{ origen: 'importado', valores: { costo_km: 250 } }],
  })
  // The import matched this van without its accent or capitals, and the newest referring trip
  // comes first.
  const { desde } = await admin.read<RelatedRows>('GET', '/objects/camionetas/rows/camionetas-1/related')
  expect(desde[0]?.filas[0]?.valores.destino).toBe('Zzyzx')
})

test('valid rates are saved even if others are not, and an older one does not replace the latest', async () => {
  const rate = { moneda: 'eur', tipo: 'oficial', fecha: '2026-06-18', valor: '1.650,5', fuente: 'x' }
  // The second rate has a value of zero and is refused; the third is valid but older, so it is
  // saved without becoming the latest.
  const filas = [rate, { ...rate, valor: '0' }, { ...rate, fecha: '2026-01-05', valor: 9 }]
  expect(await admin.read('POST', '/fx-rates', { filas })).toMatchObject({ guardadas: 2, errores: [{ fila: 2 }] })
  const { cotizaciones } = await admin.read<{ cotizaciones: LatestRates }>(
    'GET',
    '/widgets/presupuesto-cotizaciones/data',
  )
  expect(cotizaciones.ultimas.at(-1)).toMatchObject({ moneda: 'EUR', valor: 1650.5 })
})

test('the budget compares only months that are over', async () => {
  const { meses, resumen } = await admin.read<BudgetWidgetData>('GET', '/widgets/presupuesto-facturacion-en-pesos/data')
  // June is still running on the fixed date, so it has no deviation and adds 0 to the sum below.
  expect(meses.at(-1)).toMatchObject({ mes: '2026-06', desvio: null })
  expect(resumen.meses_comparados).toBe(5)
  expect(resumen.desvio).toBeCloseTo(meses.reduce((sum, { desvio }) => sum + (desvio ?? 0), 0))
})

test("a company's country decides which tax ids its tables accept", async () => {
  const { call } = await signIn((await createDemoApp({ pace: 0 })).app, 'admin')
  const valores = { nombre: 'Norte', cuit: 'GODE561231GR8' }
  const save = async () => (await call('POST', '/objects/oportunidades/rows', { valores })).status
  // The same tax id is refused under the country the company starts with and accepted after the
  // switch to MX.
  expect(await save()).toBe(400)
  await call('PUT', '/auth/region', { pais: 'MX' })
  expect(await save()).toBe(200)
})
