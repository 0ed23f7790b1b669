import type { ApiConnection, ApiConnectionAccess, SavedConnection } from '#core/api/invoicing/connectionRecords.ts'
import { path } from '#core/api/path.ts'
import { nextId } from '../../../company/trade/newRecords.ts'
import { voucherType } from '../../../company/trade/vouchers.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../../demo.ts'
import { findById, parseBody } from '../../../routes/requestValues.ts'
import { requirePermission } from '../../../routes/requirePermission.ts'
import { newToken } from '../../accounts/tokenStore.ts'
import { parseName } from '../bulk/parseName.ts'
import { type InvoicingContext, invoicingContext } from '../invoicingContext.ts'
import { requireConfirmation } from '../mailInput.ts'
import { type ConnectedSystem, connectedSystemsOf, receivedSaleView } from '../shops/connections.ts'
import { saveSaleDraft } from '../shops/saleDraft.ts'
import { issuerView } from '../views.ts'

const connectionView = (c: DemoContext, { issuer, documents: _, ...terms }: ConnectedSystem): ApiConnection => ({
  ...terms,
  issuerId: issuer.id,
  url: new URL(path`/api/invoicing/incoming/${terms.id}`, c.req.url).href,
})

export default function addConnectedSystemRoutes(demo: Demo) {
  const managerContext = (c: DemoContext) => invoicingContext(demo, c, 'conexiones', 'automatizar', 'editar_datos')
  const visible = ({ company, scope }: InvoicingContext) =>
    connectedSystemsOf(company, demo).filter(({ issuer }) => scope.matches(issuer))
  const findConnection = (context: InvoicingContext, id: unknown) => findById(visible(context), id, 'ese sistema')

  demo.api.get('/invoicing/api-connections', (c) =>
    c.json(visible(invoicingContext(demo, c, 'conexiones')).map((connection) => connectionView(c, connection))),
  )

  demo.api.post('/invoicing/api-connections', async (c) => {
    const context = managerContext(c)
    const sent = await parseBody(c)
    requireConfirmation(sent)
    const stored = sent.id === undefined ? undefined : findConnection(context, sent.id)
    const terms = {
      name: parseName(sent.name),
      issuer: context.issuer(sent.issuerId),
      voucherType: Number(sent.voucherType),
      active: sent.active === true,
      autoEmit: sent.autoEmit === true,
    }
    if (voucherType(terms.voucherType)?.kind !== 'invoice') rejectRequest(400, 'Elegí un tipo de factura.')
    // Pausing a system that invoices automatically needs no permission.
    if (terms.autoEmit && (terms.active || !stored?.autoEmit)) {
      requirePermission(context.session, 'emitir_facturas')
      if (!issuerView(terms.issuer).enabled) rejectRequest(409, 'Esa empresa todavía no tiene habilitada la emisión.')
    }
    if (stored) return c.json<SavedConnection>({ connection: connectionView(c, Object.assign(stored, terms)) })
    const all = connectedSystemsOf(context.company, demo)
    const made = { id: nextId('sistema', all), ...terms, documents: [] }
    all.push(made)
    return c.json<SavedConnection>({ connection: connectionView(c, made), key: newToken() })
  })

  demo.api.post('/invoicing/api-connections/:id/rotate', (c) =>
    c.json<ApiConnectionAccess>({
      key: newToken(),
      url: connectionView(c, findConnection(managerContext(c), c.req.param('id'))).url,
    }),
  )

  demo.api.get('/invoicing/api-connections/:id/events', (c) =>
    c.json(findConnection(invoicingContext(demo, c, 'conexiones'), c.req.param('id')).documents.map(receivedSaleView)),
  )

  demo.api.post('/invoicing/api-connections/:id/retry', async (c) => {
    const context = managerContext(c)
    const { reference } = await parseBody(c)
    const { documents, issuer, voucherType: type } = findConnection(context, c.req.param('id'))
    const received =
      documents.find((document) => document.reference === reference) ??
      rejectRequest(404, 'No encontramos ese documento.')
    if (received.state !== 'review') return rejectRequest(409, 'Ese documento ya no espera una revisión.')
    const { customer, lines } = received
    const source = { sourceDocumentId: received.reference }
    const invoice = saveSaleDraft(context, { issuer, type, customer, currency: 'ARS', lines, source })
    documents[documents.indexOf(received)] = { ...received, state: 'done', invoice }
    return c.json({ ok: true })
  })
}
