import { expect, test } from 'vitest'
import type { SectionRecord, WidgetRecord } from '#core/api/boardRecords.ts'
import { createDemoApp } from '#demo/app.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { checkPayload, checkWidget } from './checkWidget.ts'

const ODD = { a: 1 }
const point = { clave: 'Quilmes', valor: 5 }

test.each<[string, object, object]>([
  ['a bad row goes alone', { puntos: [null, point, 7] }, { puntos: [point] }],
  ['a list without a good row does not pass for an empty one', { puntos: [null] }, { puntos: [null] }],
  [
    'bad fields read as missing',
    { puntos: [{ clave: ODD, valor: ODD }, { clave: 2026, valor: '12.5' }, { valor: 1e300 }] },
    {
      puntos: [
        { clave: '—', valor: null },
        { clave: '2026', valor: null },
        { clave: '—', valor: null },
      ],
    },
  ],
  [
    'periods and their values stay side by side',
    { claves: ['a', ODD, 'c'], series: [{ nombre: 'x', valores: [1, ODD, 3] }, { nombre: 'y' }] },
    {
      claves: ['a', '—', 'c'],
      series: [
        { nombre: 'x', valores: [1, null, 3] },
        { nombre: 'y', valores: [] },
      ],
    },
  ],
  [
    'what stands beside the point is left out',
    { valor: 5, tendencia: 'x', comparacion: ODD, contra: 3, totales: 'x' },
    { valor: 5, tendencia: [], comparacion: null, contra: null, totales: null },
  ],
  [
    "a table's cells hold single values, whatever their column is called",
    { filas: [{ total: 'a', items: 3, contra: 4, estado: ODD, otra: [ODD], _ref: { ext_id: '1' } }] },
    { filas: [{ total: 'a', items: 3, contra: 4, estado: null, otra: null, _ref: { ext_id: '1' } }] },
  ],
])('%s', (_, data, checked) => {
  expect(checkPayload(data)).toEqual(checked)
})

test('a bad title or source is mended, and what only the server reads goes back to it whole', () => {
  const w = { id: 'w1', tipo: 'kpi', titulo: ODD, fuente: { metrica: ODD, moneda: 'USD', otro: ODD } }
  const { titulo, fuente } = checkWidget(w as unknown as WidgetRecord)
  expect({ titulo, fuente }).toEqual({ titulo: '—', fuente: { moneda: 'USD', otro: ODD } })
})

test('good data of every kind pass as the same object', async () => {
  const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
  const admin = await signIn(app, 'admin')
  const widgets = (await admin.read<SectionRecord[]>('GET', '/board')).flatMap((section) => section.widgets)
  expect(widgets.length).toBeGreaterThan(40)
  for (const w of widgets) {
    expect(checkWidget(w)).toBe(w)
    const response = await admin.call('GET', `/widgets/${w.id}/data`)
    if (!response.ok) continue
    const data = await response.json()
    expect(checkPayload(data), w.tipo).toBe(data)
  }
})
