import type { ApiConnection, ApiConnectionAccess, SavedConnection } from '#core/api/invoicing/connectionRecords.ts'
import { path } from '#core/api/path.ts'
import { nextId } from '../../../company/trade/newRecords.ts'
import { voucherType } from '../../../company/trade/vouchers.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../../demo.ts'
import { findById, parseBody } from '../../../routes/requestValues.ts'
import { requirePermission } from '../../../routes/requirePermission.ts'
import { newToken } from '../../accounts/tickets.ts'
import { sentName } from '../bulk/sentTerms.ts'
import { checkConfirmed } from '../mailInput.ts'
import { type Office, officeOf } from '../office.ts'
import { type Connection, connectionsOf, eventView } from '../shops/connections.ts'
import { saveSaleDraft } from '../shops/saleDraft.ts'
import { issuerView } from '../views.ts'

const viewOf = (c: DemoContext, { issuer, documents: _, ...terms }: Connection): ApiConnection => ({
  ...terms,
  issuerId: issuer.id,
  url: new URL(path`/api/invoicing/incoming/${terms.id}`, c.req.url).href,
})

export default function connections(demo: Demo) {
  const managing = (c: DemoContext) => officeOf(demo, c, 'conexiones', 'automatizar', 'editar_datos')
  const visible = ({ company, scope }: Office) =>
    connectionsOf(company, demo).filter(({ issuer }) => scope.matches(issuer))
  const find = (office: Office, id: unknown) => findById(visible(office), id, 'ese sistema')

  demo.api.get('/invoicing/api-connections', (c) =>
    c.json(visible(officeOf(demo, c, 'conexiones')).map((one) => viewOf(c, one))),
  )

  demo.api.post('/invoicing/api-connections', async (c) => {
    const office = managing(c)
    const sent = await parseBody(c)
    checkConfirmed(sent)
    const stored = sent.id === undefined ? undefined : find(office, sent.id)
    const terms = {
      name: sentName(sent.name),
      issuer: office.issuer(sent.issuerId),
      voucherType: Number(sent.voucherType),
      active: sent.active === true,
      autoEmit: sent.autoEmit === true,
    }
    if (voucherType(terms.voucherType)?.kind !== 'invoice') rejectRequest(400, 'Elegí un tipo de factura.')
    // Pausing a system that invoices automatically needs no permission.
    if (terms.autoEmit && (terms.active || !stored?.autoEmit)) {
      requirePermission(office.session, 'emitir_facturas')
      if (!issuerView(terms.issuer).enabled) rejectRequest(409, 'Esa empresa todavía no tiene habilitada la emisión.')
    }
    if (stored) return c.json<SavedConnection>({ connection: viewOf(c, Object.assign(stored, terms)) })
    const all = connectionsOf(office.company, demo)
    const made = { id: nextId('sistema', all), ...terms, documents: [] }
    all.push(made)
    return c.json<SavedConnection>({ connection: viewOf(c, made), key: newToken() })
  })

  demo.api.post('/invoicing/api-connections/:id/rotate', (c) =>
    c.json<ApiConnectionAccess>({ key: newToken(), url: viewOf(c, find(managing(c), c.req.param('id'))).url }),
  )

  demo.api.get('/invoicing/api-connections/:id/events', (c) =>
    c.json(find(officeOf(demo, c, 'conexiones'), c.req.param('id')).documents.map(eventView)),
  )

  demo.api.post('/invoicing/api-connections/:id/retry', async (c) => {
    const office = managing(c)
    const { reference } = await parseBody(c)
    const { documents, issuer, voucherType: type } = find(office, c.req.param('id'))
    const held =
      documents.find((one) => one.reference === reference) ?? rejectRequest(404, 'No encontramos ese documento.')
    if (held.state !== 'review') return rejectRequest(409, 'Ese documento ya no espera una revisión.')
    const { customer, lines } = held
    const source = { sourceDocumentId: held.reference }
    const invoice = saveSaleDraft(office, { issuer, type, customer, currency: 'ARS', lines, source })
    documents[documents.indexOf(held)] = { ...held, state: 'done', invoice }
    return c.json({ ok: true })
  })
}
