// Simulates the user's Google Drive, which is already connected in the sample company. Files never leave this server.
import { randomUUID } from 'node:crypto'
import { html } from 'hono/html'
import { asText } from '#base/values.ts'
import type { User } from '../accounts.ts'
import type { StoredFile } from '../agent/conversation.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../demo.ts'
import { fileResponse, findDeliveredFile, rejectMissingFile } from '../files/storedFiles.ts'
import { renderPlainPage } from '../renderPlainPage.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { createConsentPage } from './consent/createConsentPage.ts'

const driveOf = statePerOwner(({ organization }: User) => ({ conectado: Boolean(organization.sample) }))

export default function addDriveRoutes(demo: Demo) {
  /** The stored files, by the secret in their link. */
  const stored = new Map<string, { file: StoredFile; folder: string }>()
  const isConnected = (c: DemoContext) => driveOf(c.var.session.user, demo).conectado
  const findLinkedFile = (c: DemoContext) => stored.get(c.req.param('secret') ?? '') ?? rejectMissingFile()

  demo.api.get('/drive', (c) =>
    c.json({ conectado: isConnected(c), email: isConnected(c) ? c.var.session.user.username : null, disponible: true }),
  )
  demo.api.delete('/drive', (c) => c.json(Object.assign(driveOf(c.var.session.user, demo), { conectado: false })))
  demo.api.post('/drive/start', (c) => {
    const { session } = c.var
    function allow() {
      driveOf(session.user, demo).conectado = true
      return '/?drive=ok'
    }
    const purpose = 'guardar archivos en tu Drive y ver solo los que creó'
    return c.json(
      createConsentPage(demo, session, { service: 'Google Drive', purpose, allow, cancelled: '/?drive=cancelado' }),
    )
  })
  demo.api.post('/drive/upload', async (c) => {
    requirePermission(c.var.session, 'exportar')
    if (!isConnected(c)) rejectRequest(409, 'Conectá Google Drive para guardar archivos.')
    const { archivo, carpeta } = await c.req.json<Record<string, unknown>>()
    const secret = randomUUID()
    stored.set(secret, { file: findDeliveredFile(demo, c.var.session, archivo).file, folder: asText(carpeta) })
    return c.json({ link: new URL(`/api/carpeta-de-ejemplo/${secret}`, c.req.url).href, carpeta })
  })

  // The page that replaces Google Drive's page for a file. Its path begins with `/api`, because the portal opens no
  // other pages of this server except its own screens.
  demo.openApi.get('/carpeta-de-ejemplo/:secret/file', (c) => fileResponse(findLinkedFile(c).file))
  demo.openApi.get('/carpeta-de-ejemplo/:secret', (c) => {
    const { file, folder } = findLinkedFile(c)
    const body = html`<p>Esta carpeta es de la demostración: nada salió de este equipo.</p>
      <article><h2>${file.name}</h2><a href="${c.req.path}/file">Descargar</a></article>`
    return c.html(renderPlainPage(folder, body))
  })
}
