// The files of a conversation: what the user attached and what the agent made.
import { asRecord } from '#base/values.ts'
import type { AttachedFile, ConversationFiles, ExportVersion } from '#core/api/fileRecords.ts'
import { attachmentKind } from '#core/chat/attachments.ts'
import type { Conversation, StoredFile, Upload } from '../agent/conversation.ts'
import { findRequestedConversation } from '../agent/conversations.ts'
import type { Demo, DemoContext } from '../demo.ts'
import { describeDeliveredFile } from '../files/deliverFile.ts'
import { fileResponse, findDeliveredFile, rejectMissingFile } from '../files/storedFiles.ts'
import { requirePermission } from '../routes/requirePermission.ts'

/** Loads the readers on first use, because they need several libraries. */
const readFile = async (file: StoredFile) => (await import('../files/read/readFile.ts')).readFile(file)

const isViewableAsIs = async (file: StoredFile) => ['pdf', 'imagen'].includes((await readFile(file)).view.tipo)

async function describeUpload({ rows }: Conversation, upload: Upload): Promise<AttachedFile> {
  const { id, name, size } = upload
  const { paginas, columnas = [], filas = null } = await readFile(upload)
  const usos = rows
    .filter((row) => row.role === 'tool')
    .filter(({ args }) => asRecord(args).archivo === id)
    .map(({ name, args, ok, result }) => ({ herramienta: name, args, ok: Boolean(ok), resultado: result }))
  return { id, nombre: name, clase: attachmentKind(name), size, paginas, columnas, filas, original: true, usos }
}

export default function addConversationFileRoutes(demo: Demo) {
  function findFile(c: DemoContext) {
    const { uploads, deliveredFiles } = findRequestedConversation(demo, c)
    return [...uploads, ...deliveredFiles].find(({ id }) => id === c.req.param('file')) ?? rejectMissingFile()
  }
  const findExport = (c: DemoContext) => findDeliveredFile(demo, c.var.session, c.req.param('id'))

  demo.api.get('/conversations/:id/archivos', async (c) => {
    const conversation = findRequestedConversation(demo, c)
    const latestVersions = new Map(conversation.deliveredFiles.map((file) => [file.name, file])).values()
    return c.json({
      adjuntos: await Promise.all(conversation.uploads.map((upload) => describeUpload(conversation, upload))),
      generados: [...latestVersions].map((file) => ({ ...describeDeliveredFile(file), size: file.bytes.length })),
    } satisfies ConversationFiles)
  })
  demo.api.get('/conversations/:id/archivos/:file', async (c) => {
    const [file, inline] = [findFile(c), c.req.query('inline') === '1']
    // In a tab of its own, a supplier's PDF could look like the sign-in page. Chromium's viewer sends what the user types
    // into a PDF to any host. A picture is harmless, and users open it in a tab to enlarge it.
    const fillsTab = inline && c.req.header('sec-fetch-dest') === 'document'
    if (fillsTab && attachmentKind(file.name) !== 'image') return c.redirect(`/c/${c.req.param('id')}`)
    // Downloading a file that the agent made counts as an export. Viewing it does not.
    const isOwn = findRequestedConversation(demo, c).uploads.some((upload) => upload === file)
    if (!isOwn && !(inline && (await isViewableAsIs(file)))) requirePermission(c.var.session, 'exportar')
    return fileResponse(file, inline)
  })
  demo.api.get('/conversations/:id/archivos/:file/vista', async (c) => c.json((await readFile(findFile(c))).view))

  demo.api.get('/exports/:id', (c) => {
    requirePermission(c.var.session, 'exportar')
    return fileResponse(findExport(c).file)
  })
  demo.api.get('/exports/:id/versions', (c) => {
    const versiones = findExport(c).versions.map((file): ExportVersion => {
      const { id, descarga, formato } = describeDeliveredFile(file)
      return { id, descarga, formato, tamano: file.bytes.length, creado: file.createdAt }
    })
    return c.json({ versiones })
  })
}
