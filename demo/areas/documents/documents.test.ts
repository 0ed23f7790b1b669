/*
 * Tests the documents area through its HTTP routes: uploading, sending, unreadable files and
 * permissions. `startDemo` creates an app for each test and signs in an admin, and its helpers
 * download a sample file and upload its text again. What was sent is then read from the documents
 * overview.
 */
import { expect, test } from 'vitest'
import type { DocumentsOverview, DocumentUploadResult } from '#core/api/documentRecords.ts'
import type { StoreAliases } from '#core/api/knowledge.ts'
import { decodeText } from '#locale/parseCsv.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'

async function startDemo() {
  const { app } = await createDemoApp({ pace: 0, today: '2026-06-15' })
  const admin = await signIn(app, 'admin')
  const fetchSample = async (name: string) =>
    decodeText(await (await app.request(`/__demo/documentos/${name}`)).bytes())
  async function upload(text: string) {
    // The file name is the same for every sample, so the kind of document has to be recognized
    // from the text.
    const files = [{ name: 'a.xml', text }]
    const reply = await admin.read<{ resultados: DocumentUploadResult[] }>('POST', '/documents/upload', { files })
    return reply.resultados[0]
  }
  return { app, admin, fetchSample, upload, overview: () => admin.read<DocumentsOverview>('GET', '/documents') }
}

// Each row makes one change and lists the expected states of the sendings. In the last row the
// destination really sends and its automation is active, so only a problem found in the document
// can stop the sending.
test.for([
  ['proveedor.xml', '/destinations/ebs', { envio_real: true }, ['enviado']],
  ['proveedor.xml', '/destinations/ebs', { envio_real: false }, []],
  ['proveedor.xml', '/destinations/ebs', { borrar: true }, []],
  ['proveedor.xml', '/automations/proveedores', { activo: false }, []],
  ['servicio.xml', '/destinations/gestion', { envio_real: true }, []],
] as const)('an upload of %s, after changing %s to %o, is sent: %o', async ([name, path, change, states]) => {
  const { admin, fetchSample, upload, overview } = await startDemo()
  await admin.call('PATCH', path, change)
  // Read after the change and before the upload, so that the upload is the only difference to the
  // later list.
  const before = (await overview()).documentos
  await upload(await fetchSample(name))
  // The second upload must be reported as a repeat. The comparison of `rest` then shows that it
  // added nothing.
  expect((await upload(await fetchSample(name)))?.resultado).toMatch(/^Ya estaba/)
  // The overview lists the newest document first, the reverse of the order in the inbox.
  const [added, ...rest] = (await overview()).documentos
  expect(rest).toEqual(before)
  expect(added?.envios.map(({ estado }) => estado)).toEqual(states)
})

test('a damaged sample file fails, and any other file has no reader', async () => {
  const { fetchSample, upload } = await startDemo()
  // Cutting off the last 25 characters leaves the XML incomplete, which must give an error and not
  // an unread file.
  expect((await upload((await fetchSample('proveedor.xml')).slice(0, -25)))?.error).toMatch(/dañado/)
  expect(await upload('<otro/>')).toEqual({ archivo: 'a.xml', reconocido: null, resultado: null })
})

test('members cannot change destinations, and users who may rename stores can rename only those that they see', async () => {
  const { app, admin } = await startDemo()
  const [member, seller] = [await signIn(app, 'locales'), await signIn(app, 'ventas')]
  const rename = (valor: string, nombre: string) =>
    member.call('PUT', '/aliases', { tipo: 'comercio', valor, nombre, grupo: null })
  expect((await seller.call('GET', '/documents')).status).toBe(403)
  expect((await member.call('PATCH', '/destinations/gestion', { envio_real: true })).status).toBe(403)
  // This rename is refused before the permission is granted. The same call further down works
  // without a new sign-in.
  expect((await rename('101', 'Centro')).status).toBe(403)
  const access = { perfil: 'personalizado', permisos: ['editar_tablero'], comercios: ['101', '102'] }
  await admin.call('PUT', '/auth/access/locales@demo.test', { ...access, plataformas: null, empresas: null })
  // Store 201 is outside the granted `comercios`, so it is answered as not found.
  expect((await rename('201', 'Ajeno')).status).toBe(404)
  await rename('101', 'Centro')
  // An empty name is read back as null.
  await rename('102', '')
  const { comercios } = await admin.read<StoreAliases>('GET', '/aliases')
  expect(comercios.slice(0, 3).map(({ nombre }) => nombre)).toEqual(['Centro', null, 'Mayorista'])
})
