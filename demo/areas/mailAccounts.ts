// The mailboxes from which documents are read. To connect one, the user only has to accept on the consent page.
import type { MailAccountsStatus } from '#core/api/linkedServices.ts'
import type { Organization } from '../accounts.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { setCredentialsEntered } from './connections/records.ts'
import { createConsentPage } from './consent/createConsentPage.ts'
import { platformsOf } from './platforms.ts'

const PROVIDERS = [
  { id: 'gmail', nombre: 'Gmail', disponible: true },
  { id: 'outlook', nombre: 'Outlook', disponible: true },
]

/** The mail address at each connected provider. */
const mailboxesOf = statePerOwner(
  ({ sample }: Organization) => new Map(sample ? [['gmail', 'compras@cruzdelsur.test']] : []),
)

export default function addDocumentMailboxRoutes(demo: Demo) {
  const requestedProvider = (c: DemoContext) =>
    PROVIDERS.find(({ id }) => id === c.req.param('provider')) ?? rejectRequest(404, 'Elegí Gmail u Outlook.')

  // Without an address, the provider is disconnected. The platforms and credentials that depend on
  // the mailboxes are updated here too, so changing the map directly would leave them out of step.
  function setMailbox(organization: Organization, provider: string, email?: string) {
    const mailboxes = mailboxesOf(organization, demo)
    if (email) mailboxes.set(provider, email)
    else mailboxes.delete(provider)
    // One mailbox is enough: with Gmail and Outlook connected, removing Gmail leaves a size of 1,
    // and the platforms whose connection is 'correo' stay connected.
    const hasMailbox = mailboxes.size > 0
    for (const platform of platformsOf(organization, demo))
      if (platform.connection === 'correo') platform.conectada = hasMailbox
    setCredentialsEntered(demo, organization, hasMailbox, ({ correo }) => correo)
  }

  demo.api.get('/mail', (c) => {
    const cuentas = [...mailboxesOf(c.var.session.organization, demo)].map(([proveedor, email]) => ({
      proveedor,
      email,
    }))
    return c.json({ proveedores: PROVIDERS, cuentas } satisfies MailAccountsStatus)
  })

  demo.api.post('/mail/:provider/start', (c) => {
    const session = requirePermission(c.var.session, 'conexiones')
    // Resolved before the consent page is created, so an unknown provider gets a 404 and no page.
    const { id, nombre: service } = requestedProvider(c)
    // Handed to the consent page, so this request does not connect the mailbox yet; that happens
    // when allow is called. The address is the username of whoever started the request, and the
    // returned path is the counterpart of 'cancelled'.
    function allow() {
      setMailbox(session.organization, id, session.user.username)
      return '/?correo=ok'
    }
    const purpose = 'leer tu correo, sin enviar ni borrar nada'
    return c.json(createConsentPage(demo, session, { service, purpose, allow, cancelled: '/?correo=cancelado' }))
  })

  demo.api.delete('/mail/:provider', (c) => {
    // The permission is checked before the provider. Removing one that is not connected leaves the
    // map as it is and still answers ok.
    setMailbox(requirePermission(c.var.session, 'conexiones').organization, requestedProvider(c).id)
    return c.json({ ok: true })
  })
}
