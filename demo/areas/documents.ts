/*
 * Registers the routes for received documents, destinations and automations, and for downloading
 * sample files. The routes share the inbox of the organization, and the changes are made directly
 * in that object. Reading and uploading documents need a permission, while changes to destinations
 * and automations go through `requireAdminInbox`, which checks the role before it gives out the
 * inbox.
 */
import { asList } from '#base/values.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { findById, parseBody } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { pause } from '../routes/timers.ts'
import { saveDestination, testDestination } from './documents/destinations.ts'
import { inboxOf } from './documents/inbox.ts'
import { receiveDocument } from './documents/receiveDocument.ts'
import { sampleFile } from './documents/sampleFiles.ts'
import { documentsOverview } from './documents/views.ts'

/**
 * The message in the upload route spells out this limit in words, so change both together.
 */
const FILES_PER_REQUEST = 5

export default function addDocumentRoutes(demo: Demo) {
  function requireAdminInbox({ var: { session } }: DemoContext) {
    if (session.user.role !== 'admin')
      rejectRequest(403, 'Solo un administrador puede cambiar destinos y automatizaciones.')
    return inboxOf(session.organization, demo)
  }
  // Looks in the inbox that the admin check returns, so a lookup by another user ends with a 403.
  // The ID comes from the path unless the caller gives one from the body.
  const findDestination = (c: DemoContext, id: unknown = c.req.param('id')) =>
    findById(requireAdminInbox(c).destinations, id, 'ese destino')

  demo.api.get('/documents', (c) =>
    c.json(documentsOverview(scopeOf(demo, requirePermission(c.var.session, 'ver_documentos')))),
  )

  demo.api.post('/documents/upload', async (c) => {
    const session = requirePermission(c.var.session, 'ver_documentos')
    const { organization } = session
    const files = asList((await parseBody(c)).files)
    if (!files.length || files.length > FILES_PER_REQUEST)
      rejectRequest(400, 'Mandá entre uno y cinco archivos por vez.')
    const { matches } = scopeOf(demo, session)
    // The documents are filed under the first company within the scope of the user.
    const company = organization.companies.find(({ id }) => matches({ company: id }))?.id ?? ''
    // The wait comes after the checks, so a rejected upload is answered at once.
    await pause(demo, 700)
    // The files are handled in order, so the same invoice twice in one request is added once and
    // then reported as already present.
    const resultados = files.map((file) => receiveDocument(inboxOf(organization, demo), file, company))
    // Repeated documents also count as recognized and trigger the event; a request with only
    // unread files does not.
    if (resultados.some(({ reconocido }) => reconocido)) demo.events.emit('live', organization, { tipo: 'documents' })
    return c.json({ resultados })
  })

  // Only the ID and name are returned, because this route does not ask for the admin role.
  demo.api.get('/destinations', (c) =>
    c.json(inboxOf(c.var.session.organization, demo).destinations.map(({ id, nombre }) => ({ id, nombre }))),
  )

  demo.api.post('/destinations', async (c) => {
    const body = await parseBody(c)
    // An ID in the body means an edit of that destination; without one, a new destination is
    // added.
    saveDestination(requireAdminInbox(c).destinations, body, body.id ? findDestination(c, body.id) : undefined)
    return c.json({ ok: true })
  })

  demo.api.patch('/destinations/:id', async (c) => {
    const { envio_real, quitar_mapeo, borrar } = await parseBody(c)
    const [inbox, destination] = [requireAdminInbox(c), findDestination(c)]
    // One request makes one change, and the first match wins. The test is on the type because
    // `false` is a valid value that turns sending off.
    if (typeof envio_real === 'boolean') destination.envio_real = envio_real
    else if (quitar_mapeo) destination.mapeo = undefined
    else if (borrar) {
      // Automations hold the destination object itself. Without the loop below, they would go on
      // using a destination that is no longer in the list.
      inbox.destinations = inbox.destinations.filter((other) => other !== destination)
      for (const automation of inbox.automations)
        if (automation.destination === destination) automation.destination = null
    } else rejectRequest(400, 'No hay nada para cambiar.')
    return c.json({ ok: true })
  })

  demo.api.post('/destinations/:id/test', async (c) => {
    const destination = findDestination(c)
    await pause(demo, 900)
    // The result is kept on the destination as well as returned, and the next save clears it.
    destination.ultimo_test = testDestination(destination)
    return c.json(destination.ultimo_test)
  })

  demo.api.patch('/automations/:id', async (c) => {
    const { activo, borrar } = await parseBody(c)
    const inbox = requireAdminInbox(c)
    // The ID in the path is the kind of document, such as `gastos`.
    const automation =
      inbox.automations.find(({ kind }) => kind === c.req.param('id')) ??
      rejectRequest(404, 'No encontramos esa automatización.')
    if (typeof activo === 'boolean') automation.active = activo
    else if (borrar) inbox.automations = inbox.automations.filter((other) => other !== automation)
    else rejectRequest(400, 'No hay nada para cambiar.')
    return c.json({ ok: true })
  })

  demo.site.get('/__demo/documentos/:name', (c) =>
    c.body(sampleFile(c.req.param('name'), demo.today()), 200, {
      'content-type': 'application/xml',
      'content-disposition': 'attachment',
    }),
  )
}
