import { expect, test } from 'vitest'
import type { SectionRecord } from '#core/api/boardRecords.ts'
import type { WidgetSource } from '#core/api/widgetRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../app.ts'
import { SECTION_FILES } from './sections.ts'
import { WIDGET_FILES } from './widgets.ts'

const { app } = await createDemoApp({ pace: 0, today: '2026-06-15' })
const [admin, ventas] = [await signIn(app, 'admin'), await signIn(app, 'ventas')]

WIDGET_FILES.all().push(
  {
    kinds: ['eco'],
    data: ({ period, platform }) => ({ ...period, platform }),
    detail: (_scope, _widget, ref) => ({ ref }),
  },
  { kinds: ['eco'], origin: 'impuestos', needs: 'ver_impuestos', data: () => ({ iva: 1 }) },
)
const echoWidget = (id: string, fuente: WidgetSource) => ({ id, titulo: id, tipo: 'eco', ancho: 1 as const, fuente })
SECTION_FILES.all().push({
  index: -1,
  section: {
    id: 'eco',
    titulo: 'Ecuación',
    widgets: [
      echoWidget('mayo', { periodo: 'mes_anterior', plataforma: 'Payway' }),
      echoWidget('iva', { origen: 'impuestos' }),
    ],
  },
  template: { id: 'prueba.eco', categoria: 'Pruebas', origen: 'comunidad' },
})

SECTION_FILES.all().push({
  index: -1,
  section: { id: 'iva', titulo: 'IVA', widgets: [echoWidget('mes', { origen: 'impuestos' })] },
})

test('no two files define the same widgets, section or template', () => {
  const claims = [
    ...WIDGET_FILES.all().flatMap(({ kinds, origin = 'any origin' }) => kinds.map((kind) => `${kind} of ${origin}`)),
    ...SECTION_FILES.all().flatMap(({ section, template }) => [
      `section ${section.id}`,
      ...section.widgets.map(({ id }) => `widget ${section.id}-${id}`),
      ...(template ? [`template ${template.id}`] : []),
    ]),
  ]
  expect(claims.filter((claim, index) => claims.indexOf(claim) < index)).toEqual([])
})

test.each([
  ['eco-mayo/data', 200, { desde: '2026-05-01', hasta: '2026-05-31', platform: 'Payway' }],
  ['eco-mayo/data?desde=2026-01-05&hasta=2026-01-09', 200, { desde: '2026-01-05', platform: 'Payway' }],
  ['eco-mayo/data?plataforma=GetNet&periodo=', 200, { desde: '2026-05-01', platform: 'GetNet' }],
  ['eco-mayo/detalle?ref=', 200, { ref: '' }],
  ['eco-mayo/detalle?', 200, { ref: null }],
  ['eco-iva/data', 403, { error: 'No tenés permiso para ver los impuestos.' }],
  ['eco-iva/detalle?', 403, {}],
  ['otro/data', 404, {}],
])('a user of the sales team who requests /widgets/%s gets the status %i', async (address, status, expected) => {
  const response = await ventas.call('GET', `/widgets/${address}`)
  expect([response.status, await response.json()]).toMatchObject([status, expected])
})

test('a board has no section and no widget that the server would reject for this user', async () => {
  const boards = await Promise.all([admin, ventas].map(({ read }) => read<SectionRecord[]>('GET', '/board')))
  const countWidgets = (id: string) => boards.map((board) => board.find((section) => section.id === id)?.widgets.length)
  expect([countWidgets('eco'), countWidgets('iva'), countWidgets('nueva-sucursal')]).toEqual([
    [2, 1],
    [1, undefined],
    [0, 0],
  ])
})

test.each([
  ['proveedor', 'tesoreria'],
  ['locales', 'cheques'],
  ['locales', 'conciliacion-bancaria'],
])('the board of %s has no section %s, which shows only a clock or data of the whole company', async (login, id) => {
  const board = await (await signIn(app, login)).read<SectionRecord[]>('GET', '/board')
  expect(board.map((section) => section.id)).not.toContain(id)
})

test('a template is found, previewed as far as the user may see it, and installed as a new section', async () => {
  expect(await admin.read('GET', '/templates?q=ecuacion&origen=comunidad')).toMatchObject([{ id: 'prueba.eco' }])
  expect(await admin.read('GET', '/templates?q=ecuacion&origen=brivok')).toEqual([])
  const preview = await ventas.read<SectionRecord>('GET', '/templates/prueba.eco/vista-previa')
  expect(preview.widgets.map(({ datos }) => Boolean(datos))).toEqual([true, false])

  expect((await ventas.call('POST', '/templates/prueba.eco/install')).status).toBe(403)
  const { seccion } = await admin.read<{ seccion: SectionRecord }>('POST', '/templates/prueba.eco/install')
  const board = await admin.read<SectionRecord[]>('GET', '/board')
  expect([board[0]?.id, board.at(-1)?.id]).toEqual(['eco', seccion.id])
  await admin.call('DELETE', '/sections/eco')
  expect(await admin.read('GET', `/widgets/${seccion.widgets[1]?.id}/data`)).toEqual({ iva: 1 })
})

test('a section saved as a template loses its filter by store, and only its own company finds it', async () => {
  const file = {
    id: 'lanus',
    titulo: 'Lanús',
    widgets: [echoWidget('mes', { periodo: 'mes_anterior', comercio: 'lanus' })],
  }
  SECTION_FILES.all().push({ section: file, template: { id: 'prueba.lanus', categoria: '' } })
  const { seccion } = await admin.read<{ seccion: SectionRecord }>('POST', '/templates/prueba.lanus/install')
  const request = { seccion: seccion.id, descripcion: 'El mes de una sucursal' }

  expect((await ventas.call('POST', '/templates', request)).status).toBe(403)
  const { id, se_quito } = await admin.read<{ id: string; se_quito: string[] }>('POST', '/templates', request)
  expect(se_quito).toEqual(['el comercio de “mes”'])
  const { widgets } = await ventas.read<SectionRecord>('GET', `/templates/${id}/vista-previa`)
  expect(widgets.map(({ fuente }) => fuente)).toEqual([{ periodo: 'mes_anterior' }])
  expect(await (await signIn(app, 'contador')).read('GET', '/templates?q=una sucursal&origen=empresa')).toEqual([])
})

test('every widget of the sample sections and templates has data', async () => {
  for (const { id } of await admin.read<Array<{ id: string }>>('GET', '/templates')) {
    const { widgets } = await admin.read<SectionRecord>('GET', `/templates/${id}/vista-previa`)
    expect(widgets.filter(({ datos }) => !datos)).toEqual([])
  }
})
