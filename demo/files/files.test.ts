import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import type { ConversationFiles, FileView } from '#core/api/fileRecords.ts'
import { STORED_FILE_POLICY } from '#core/contentPolicy.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../app.ts'

const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-15' })

async function requestsOf(name: string) {
  const { headers } = await signIn(app, name)
  return async (path: string, init?: RequestInit) => app.request(path, { headers, ...init })
}

const admin = await requestsOf('admin')
const fetchJson = async <Reply>(path: string, init?: RequestInit) => (await (await admin(path, init)).json()) as Reply

async function attach(file: File) {
  const { id } = await fetchJson<{ id: string }>('/api/conversations', { method: 'POST' })
  const body = new FormData()
  body.set('message', JSON.stringify({ text: 'Mirá' }))
  body.set('files', file)
  await (await admin(`/api/conversations/${id}/chat`, { method: 'POST', body })).text()
  const [listed] = (await fetchJson<ConversationFiles>(`/api/conversations/${id}/archivos`)).adjuntos
  const address = `/api/conversations/${id}/archivos/${listed?.id}`
  return { listed, address, view: await fetchJson<FileView>(`${address}/vista`) }
}

const office = (name: string) =>
  new File([readFileSync(new URL(`../../tests/fixtures/office/${name}`, import.meta.url))], name)

test.each<[string, File, object, object]>([
  [
    'a table',
    new File(['Cliente;Saldo\n"Ríos; Ana";1,5'], 'a.csv'),
    { columnas: ['Cliente', 'Saldo'], filas: 1, usos: [{ herramienta: 'ver_archivo', ok: true }] },
    { hojas: [{ filas: [['Ríos; Ana', '1,5']] }] },
  ],
  [
    'a workbook',
    office('Ventas.xlsx'),
    { columnas: ['Cliente', 'Importe'], filas: 3 },
    {
      hojas: [
        {
          filas: expect.arrayContaining([
            expect.objectContaining({
              r: 2,
              c: [
                { t: 'Peña', s: 0 },
                { t: '1200,5', s: 0, n: true },
              ],
            }),
          ]),
        },
        { nombre: 'Detalle' },
      ],
    },
  ],
  [
    'a presentation',
    office('Plan.pptx'),
    {},
    {
      kind: 'pptx',
      diapositivas: 'uno dos tres cuatro cinco seis siete ocho nueve diez'.split(' ').map((n) => [`Paso ${n}`]),
    },
  ],
  [
    'a document',
    office('Informe.docx'),
    {},
    { titulo: 'Informe de compras', lineas: expect.arrayContaining(['Peña & Hijos']) },
  ],
  ['a damaged workbook', new File(['no es un libro'], 'a.xlsx'), { usos: [] }, { tipo: 'nada' }],
])('the preview of an attached %s is made from the file itself', async (_, file, facts, view) => {
  const attached = await attach(file)
  expect(attached.listed).toMatchObject(facts)
  expect(attached.view).toMatchObject(view)
})

test('an attached page cannot run scripts as part of the portal or fill a tab, and made files are only for users who see their conversation', async () => {
  const { address } = await attach(new File(['<script>alert(1)</script>'], 'a.html'))
  expect((await admin(`${address}?inline=1`)).headers.get('content-security-policy')).toBe(STORED_FILE_POLICY)
  const { headers } = await signIn(app, 'admin')
  const picture = await attach(new File(['png'], 'ticket.png'))
  for (const [file, status] of [
    [address, 302],
    [picture.address, 200],
  ] as const) {
    const inTab = await admin(`${file}?inline=1`, { headers: { ...headers, 'sec-fetch-dest': 'document' } })
    expect(inTab.status).toBe(status)
  }

  const [{ descarga = '' } = {}] = (await fetchJson<ConversationFiles>('/api/conversations/informe/archivos')).generados
  const colleague = await requestsOf('ventas')
  expect([(await admin(descarga)).status, (await colleague(descarga)).status]).toEqual([200, 404])
  expect(await (await colleague('/api/workspace')).text()).not.toContain('entregas')
})

test('a user who loses the permission to export can view a made file, but not download it', async () => {
  const member = await requestsOf('ventas')
  const { id } = (await (await member('/api/conversations', { method: 'POST' })).json()) as { id: string }
  for (const text of ['Exportá la lista de precios en CSV.', 'Quiero un PDF con las facturas por cobrar.']) {
    await (await member(`/api/conversations/${id}/chat`, { method: 'POST', body: JSON.stringify({ text }) })).text()
  }
  const { access = {} } = demo.users.find(({ username }) => username === 'ventas@demo.test') ?? {}
  access.permisos = ['ver_facturacion']
  const files = `/api/conversations/${id}/archivos`
  const [csv, pdf] = ((await (await member(files)).json()) as ConversationFiles).generados.map((file) => file.id)
  const asked = [csv, `${csv}?inline=1`, pdf, `${pdf}?inline=1`, `${csv}/vista`]
  const responses = await Promise.all(asked.map((address) => member(`${files}/${address}`)))
  expect(responses.map(({ status }) => status)).toEqual([403, 403, 403, 200, 200])
})
