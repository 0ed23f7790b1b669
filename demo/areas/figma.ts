// A user's Figma designs. Figma is never contacted: each design is drawn here, as a sheet with its name.
import { randomUUID } from 'node:crypto'
import { html } from 'hono/html'
import { asText } from '#base/values.ts'
import type { FigmaDesign, FigmaDesignPreview, FigmaState } from '#core/api/linkedServices.ts'
import type { FigmaAppSettings } from '#core/api/system.ts'
import type { Session, User } from '../accounts.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../demo.ts'
import { fileResponse } from '../files/storedFiles.ts'
import { writePdfReport } from '../files/write/pdfReport.ts'
import { parseBody } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { requireSystemAdminSession } from './accounts/users.ts'
import type { Consent } from './consent/createConsentPage.ts'
import { createOauthClient, saveOauthClient } from './invoicing/oauthClient.ts'

const figmaAccountOf = statePerOwner((_: User) => ({ connected: false, designs: [] as FigmaDesign[] }))
const figmaAppOf = statePerOwner(createOauthClient)

export const createFigmaConsent = (demo: Demo, { user }: Session): Consent => ({
  service: 'Figma',
  purpose: 'leer los diseños que le indiques',
  allow() {
    figmaAccountOf(user, demo).connected = true
    return '/figma-conectado?result=ok'
  },
  cancelled: '/figma-conectado?result=cancelado',
})

const SAMPLE_NOTE = 'Diseño de demostración'

const drawDesign = (name: string) =>
  Buffer.from(
    `${html`<svg xmlns="http://www.w3.org/2000/svg" width="420" height="240" font-family="sans-serif">
    <rect width="420" height="240" fill="#fff" /><rect width="420" height="72" fill="#2a187c" />
    <text x="24" y="44" font-size="20" fill="#fff">${name}</text><text x="24" y="112">${SAMPLE_NOTE}</text>
    <path d="M24 148h372M24 176h372M24 204h240" stroke="#e2dff0" stroke-width="10" />
  </svg>`}`,
  )

export default function addFigmaRoutes(demo: Demo) {
  const readableAccount = (c: DemoContext) =>
    figmaAccountOf(requirePermission(c.var.session, 'editar_tablero').user, demo)
  const editableAccount = (c: DemoContext) => figmaAccountOf(requirePermission(c.var.session, 'conexiones').user, demo)
  const findDesign = (c: DemoContext) =>
    readableAccount(c).designs.find(({ id }) => id === c.req.param('id')) ??
    rejectRequest(404, 'Ese diseño ya no está.')

  demo.api.get('/figma', (c) =>
    c.json({ available: true, account: c.var.session.user.name, ...readableAccount(c) } satisfies FigmaState),
  )
  demo.api.delete('/figma', (c) => c.json(Object.assign(editableAccount(c), { connected: false, designs: [] })))

  demo.api.post('/figma/designs', async (c) => {
    const { connected, designs } = editableAccount(c)
    if (!connected) rejectRequest(409, 'Conectá tu cuenta de Figma.')
    const url = asText((await parseBody(c)).url).trim()
    const [, title] = /^https:\/\/(?:www\.)?figma\.com\/(?:design|file)\/\w+\/([\w-]+)/.exec(url) ?? []
    if (!title) rejectRequest(400, 'Pegá el enlace de un diseño de Figma.')
    if (!designs.some((design) => design.url === url))
      designs.push({ id: randomUUID(), name: title.replaceAll('-', ' '), url })
    return c.json({ ok: true })
  })
  demo.api.get('/figma/designs/:id', (c) => {
    const { id, name } = findDesign(c)
    const preview = `data:image/svg+xml;base64,${drawDesign(name).toString('base64')}`
    return c.json({ preview, fonts: [{ family: 'sans-serif' }], reference: id } satisfies FigmaDesignPreview)
  })
  demo.api.delete('/figma/designs/:id', (c) => {
    const removed = findDesign(c)
    editableAccount(c).designs = readableAccount(c).designs.filter((design) => design !== removed)
    return c.json({ ok: true })
  })

  demo.api.post('/figma/references/:id/export', async (c) => {
    requirePermission(c.var.session, 'exportar')
    const format = (await parseBody(c)).format === 'pdf' ? 'pdf' : 'svg'
    return c.json({ descarga: `/api/figma/references/${findDesign(c).id}/${format}` })
  })
  demo.api.get('/figma/references/:id/:format{svg|pdf}', (c) => {
    requirePermission(c.var.session, 'exportar')
    const { name } = findDesign(c)
    const format = c.req.param('format')
    const bytes =
      format === 'svg'
        ? drawDesign(name)
        : writePdfReport({ title: name, subtitle: SAMPLE_NOTE, columns: [], rows: [] })
    return fileResponse({ name: `${name}.${format}`, bytes: new Uint8Array(bytes) })
  })

  const requireFigmaApp = (c: DemoContext) => requireSystemAdminSession(c) && figmaAppOf(demo, demo)
  demo.api.get('/system/figma-app', (c) => {
    const callback = new URL('/api/figma/callback', c.req.url).href
    return c.json({
      ...requireFigmaApp(c),
      callback,
      scopes: 'current_user:read file_content:read',
    } satisfies FigmaAppSettings)
  })
  demo.api.put('/system/figma-app', async (c) => c.json(saveOauthClient(requireFigmaApp(c), await parseBody(c))))
}
