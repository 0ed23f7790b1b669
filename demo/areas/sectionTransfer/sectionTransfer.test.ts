import { expect, test } from 'vitest'
import type { SectionImport, SectionRecord, TemplateRecord } from '#core/api/boardRecords.ts'
import type { Download } from '#core/api/commonRecords.ts'
import type { ObjectRows } from '#core/api/objectRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { parseWorkbook } from '#kit/workbook/parseWorkbook.ts'
import { parseCsvText } from '#locale/parseCsv.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { Organization } from '../../accounts.ts'
import { createDemoApp } from '../../app.ts'
import { addSection } from '../../board/sections.ts'
import { sumOf } from '../../company/sums.ts'
import { TICKETS } from '../views/designs.ts'

const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-15' })
const admin = await signIn(app, 'admin')

async function exportSection(section: string, formato: string, filtros = {}, user = admin) {
  const { descarga } = await user.read<Download>('POST', `/sections/${section}/export`, { formato, filtros })
  return (await app.request(descarga, { headers: user.headers })).blob()
}

test('an export has the same data as the screen with these filters, and every row of its table', async () => {
  const filtros = { periodo: 'todo' }
  const fetchWidget = (id: string) => admin.read<WidgetPayload>('GET', `/widgets/ventas-${id}/data?periodo=todo`)
  const [indicators] = await parseWorkbook(await exportSection('ventas', 'xlsx', filtros))
  expect(indicators?.data).toContainEqual(['Neto liquidado', 'ARS', (await fetchWidget('neto-liquidado')).valor])

  const { filas = [], total_filas = 0 } = await fetchWidget('ultimas-liquidaciones')
  expect(total_filas).toBeGreaterThan(filas.length)
  expect(parseCsvText(await (await exportSection('ventas', 'csv', filtros)).text())).toHaveLength(total_filas + 1)
})

test('a section offers file imports only to users who may load data', async () => {
  const countImports = async (user = admin) =>
    (await user.read<{ imports: SectionImport[] }>('GET', '/sections/ventas/imports')).imports.length
  expect(await countImports()).toBeGreaterThan(0)
  expect(await countImports(await signIn(app, 'impuestos'))).toBe(0)
})

test("every section with data can be exported, with the screen's labels and without empty columns", async () => {
  for (const { id } of await admin.read<TemplateRecord[]>('GET', '/templates')) {
    await admin.call('POST', `/templates/${id}/install`, {})
  }
  const sections = new Map((await admin.read<SectionRecord[]>('GET', '/board')).map(({ titulo, id }) => [titulo, id]))
  const refused: string[] = []
  for (const [title, id] of sections) {
    if ((await admin.call('POST', `/sections/${id}/export`, { formato: 'pdf' })).status !== 200) refused.push(title)
    else {
      const [head = [], ...rows] = parseCsvText(await (await exportSection(id, 'csv')).text())
      expect(
        head.filter((_, column) => !rows.some((row) => row[column])),
        title,
      ).toEqual([])
      expect(
        rows.flat().filter((cell) => /^[a-z]+_[a-z_]+$/.test(cell)),
        `${title}: words of the program, not of the screen`,
      ).toEqual([])
    }
  }
  expect(refused).toEqual(['Nueva sucursal'])
})

test('a PDF cuts no text that fits, and its headline stays on the page', async () => {
  const pdf = await (await exportSection('impuestos', 'pdf')).text()
  const written = [...pdf.matchAll(/\/(\w+) ([\d.]+) Tf [^<]*<(\w*)>/g)].map(([, font, size, text = '']) => ({
    text: Buffer.from(text, 'hex').toString('latin1'),
    width: font === 'Bold' ? Number(size) * 0.55 * (text.length / 2) : 0,
  }))
  expect(written.map(({ text }) => text)).toContain('Comisión por mantenimiento de cuenta')
  expect(Math.max(...written.map(({ width }) => width))).toBeLessThan(500)
})

test("the treasury's export ends with the same expected balance as its screen", async () => {
  const { caja } = await admin.read<{ caja: { saldo_final: number } }>('GET', '/widgets/tesoreria-caja/data')
  const sheets = await parseWorkbook(await exportSection('tesoreria', 'xlsx'))
  const flow = sheets.find(({ sheet }) => sheet.endsWith('Flujo de caja'))
  expect(flow?.data.at(-1)?.at(-1)).toBe(caja.saldo_final)
  expect(parseCsvText(await (await exportSection('tesoreria', 'csv')).text())[0]).toContain('Saldo')
})

test.each([
  ['cheques', 'cheques'],
  ['oportunidades', 'crm_pipeline'],
  ['saldos', 'banco'],
])('the export of %s has its complete list, not a summary', async (section, dataset) => {
  const { widgets } = (await admin.read<SectionRecord[]>('GET', '/board')).find(({ id }) => id === section) ?? {}
  const shown = await admin.read<Record<string, { total_filas?: number; cantidad?: number; deals?: unknown[] }>>(
    'GET',
    `/widgets/${widgets?.[0]?.id}/data`,
  )
  const { total_filas, cantidad, deals } = shown[dataset] ?? {}
  const count = total_filas ?? cantidad ?? deals?.length
  expect(parseCsvText(await (await exportSection(section, 'csv')).text())).toHaveLength(Number(count) + 1)
})

test("the accounts' export has both sides in each currency, and every customer, and adds up to what the screen says is owed", async () => {
  const { seccion } = await admin.read<{ seccion: SectionRecord }>(
    'POST',
    '/templates/brivok.cuentas-corrientes/install',
    {},
  )
  const shown = await admin.read<{ cuentas_corrientes: { total_filas: number; aging: object } }>(
    'GET',
    `/widgets/${seccion.widgets[0]?.id}/data`,
  )
  const sheets = await parseWorkbook(await exportSection(seccion.id, 'xlsx'))
  expect(sheets.map((sheet) => sheet.sheet.slice(2))).toEqual([
    'Clientes ARS',
    'Clientes USD',
    'Proveedores ARS',
    'Proveedores USD',
  ])
  const [sheet] = sheets
  const balances = sheet?.data.map((row) => row[3]).filter((cell) => typeof cell === 'number') ?? []
  expect(balances).toHaveLength(shown.cuentas_corrientes.total_filas)
  expect(sumOf(balances, Number)).toBeCloseTo(sumOf(Object.values(shown.cuentas_corrientes.aging), Number))
})

test.each([
  ['impuestos', 'descuentos-del-periodo', 'Descontado', 'impuestos', 'total_descontado'],
  ['ventas', 'costo-de-las-promociones', 'Costo', 'promociones', 'costo_total'],
])("the export of %s adds up to the screen's total in %s", async (section, id, column, dataset, total) => {
  const filtros = { periodo: 'mes_anterior' }
  const shown = await admin.read<Record<string, { resumen: Record<string, number> }>>(
    'GET',
    `/widgets/${section}-${id}/data?${new URLSearchParams(filtros)}`,
  )
  const sheets = await parseWorkbook(await exportSection(section, 'xlsx', filtros))
  const rows = sheets.map(({ data }) => data).find((sheet) => sheet.some((row) => row.at(-1) === column)) ?? []
  const cells = rows.map((row) => row.at(-1)).filter((cell) => typeof cell === 'number')
  expect(sumOf(cells, Number)).toBeCloseTo(shown[dataset]?.resumen[total] ?? Number.NaN)
})

test('files and links name the limits of their data, whether by a filter or by the access of the user who made them', async () => {
  const filtros = { sociedad: 'insumos', periodo: 'mes_anterior' }
  const limits = 'Cruz del Sur Insumos S.A. · Del 01/05/2026 al 31/05/2026'
  const fetchCaption = async (chosen: object, user = admin) =>
    (await parseWorkbook(await exportSection('ventas', 'xlsx', chosen, user)))[0]?.data[1]?.[0]
  expect(await fetchCaption(filtros)).toBe(`${limits} · Datos al 15/06/2026`)
  const seller = demo.users.find(({ username }) => username === 'ventas@demo.test')
  Object.assign(seller?.access ?? {}, { plataformas: ['PrismaStandard', 'GetNet'] })
  expect(await fetchCaption({}, await signIn(app, 'ventas'))).toBe('Payway, GetNet · Datos al 15/06/2026')
  const { nombre } = await admin.read<Download>('POST', '/sections/ventas/export', { formato: 'csv', filtros })
  expect(nombre).toContain(limits.replaceAll('/', '-'))
  const { enlace } = await admin.read<{ enlace: string }>('POST', '/sections/ventas/compartir', { filtros })
  expect(await (await app.request(enlace)).text()).toContain(limits)
})

test('a designed chart is exported as its rows, with the days that it covers if no period is chosen', async () => {
  const { id } = addSection(demo, demo.organizations[0] as Organization, {
    section: { id: '', titulo: 'Tarjetas', widgets: [TICKETS] },
  })
  const headings = ['Nombre', 'Importe', 'Operaciones', 'Ticket promedio']
  const titleUnder = async (filtros: object) => {
    const [sheet] = await parseWorkbook(await exportSection(id, 'xlsx', filtros))
    expect(sheet?.data[2]).toEqual(headings)
    return sheet?.data[0]?.[0]
  }
  expect(await titleUnder({})).toBe(`${TICKETS.titulo} (18/03/2026 al 15/06/2026)`)
  expect(await titleUnder({ periodo: '7d' })).toBe(TICKETS.titulo)
})

test("a company's own table is exported with its decimals and its currency, under headings that an import recognizes", async () => {
  const sheets = await parseWorkbook(await exportSection('tablas-propias', 'xlsx'))
  const [deals, vans] = ['Monto (USD)', 'Carga (t)'].map((heading) =>
    sheets.map(({ data }) => data).find((rows) => rows[0]?.includes(heading)),
  )
  expect(deals).toBeDefined()
  const loads = await admin.read<ObjectRows>('GET', '/objects/camionetas/rows')
  expect(vans?.[1]).toContain(loads.filas[0]?.valores.carga)
})

test('a file or a link needs the permission to export, and a link shows the searched text only as text', async () => {
  const share = ['POST', '/sections/ventas/compartir', { filtros: { buscar: '<script>' } }] as const
  const reader = await signIn(app, 'impuestos')
  const refused = [
    await reader.call(...share),
    await reader.call('POST', '/sections/ventas/export', { formato: 'csv' }),
  ]
  expect(refused.map(({ status }) => status)).toEqual([403, 403])
  const { enlace } = await admin.read<{ enlace: string }>(...share)
  expect(await (await app.request(enlace)).text()).toContain('Búsqueda: &lt;script&gt;')
})

test("a public link does not reveal what is owed to suppliers or, if it is for one store, by all customers, but the user's own file does", async () => {
  const fetchPage = async (filtros: object) => {
    const { enlace } = await admin.read<{ enlace: string }>('POST', '/sections/cobranzas/compartir', { filtros })
    return (await app.request(enlace)).text()
  }
  const page = await fetchPage({})
  expect(page).toContain('Clientes (USD)')
  expect(page).not.toContain('Proveedores')
  expect(await fetchPage({ comercio: 'mayorista' })).not.toContain('Clientes (USD)')
  const names = (await parseWorkbook(await exportSection('cobranzas', 'xlsx'))).map(({ sheet }) => sheet.slice(2))
  expect(names).toContain('Proveedores ARS')
})

test('a file has no column for what its reader may not see', async () => {
  const headings = async (user = admin) =>
    (await parseWorkbook(await exportSection('ventas', 'xlsx', {}, user))).flatMap(({ data }) =>
      data.slice(0, 3).flat(),
    )
  expect(await headings()).toEqual(expect.arrayContaining(['En el banco', 'Descuentos']))
  const seen = await headings(await signIn(app, 'ventas'))
  expect(seen).toContain('Comprobante')
  expect(seen.filter((heading) => heading === 'En el banco' || heading === 'Descuentos')).toEqual([])
})
