import { expect, test } from 'vitest'
import type { Download } from '#core/api/commonRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { readWorkbook } from '#kit/workbook/readWorkbook.ts'
import { readCsv } from '#locale/readCsv.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'
import { SECTION_FILES } from '../../board/sections.ts'

const { app } = await createDemoApp({ pace: 0, today: '2026-06-15' })
const admin = await signIn(app, 'admin')

async function exported(section: string, formato: string, filtros = {}) {
  const { descarga } = await admin.read<Download>('POST', `/sections/${section}/export`, { formato, filtros })
  return (await app.request(descarga, { headers: admin.headers })).blob()
}

test('an export holds the figures of the screen under the same filters, and every row of its table', async () => {
  const filtros = { periodo: 'todo' }
  const shown = (id: string) => admin.read<WidgetPayload>('GET', `/widgets/ventas-${id}/data?periodo=todo`)
  const [indicators] = await readWorkbook(await exported('ventas', 'xlsx', filtros))
  expect(indicators?.data).toContainEqual(['Neto liquidado', 'ARS', (await shown('neto-liquidado')).valor])

  const { filas = [], total_filas = 0 } = await shown('ultimas-liquidaciones')
  expect(total_filas).toBeGreaterThan(filas.length)
  expect(readCsv(await (await exported('ventas', 'csv', filtros)).text())).toHaveLength(total_filas + 1)
})

test('every section of the board is exported, or says that it has no figures', async () => {
  for (const { section } of SECTION_FILES.all().filter(({ place }) => place !== undefined)) {
    const { status } = await admin.call('POST', `/sections/${section.id}/export`, { formato: 'pdf' })
    expect([200, 422], section.id).toContain(status)
  }
})

test('a link needs the right to export, and shows what was searched for only as text', async () => {
  const share = ['POST', '/sections/ventas/compartir', { filtros: { buscar: '<script>' } }] as const
  expect((await (await signIn(app, 'impuestos')).call(...share)).status).toBe(403)
  const { enlace } = await admin.read<{ enlace: string }>(...share)
  expect(await (await app.request(enlace)).text()).toContain('Búsqueda: &lt;script&gt;')
})
