// The mailboxes from which documents are read. To connect one, the user only passes the consent page.
import type { MailAccountsStatus } from '#core/api/linkedServices.ts'
import type { Organization } from '../accounts.ts'
import { type Demo, type DemoContext, rejectRequest, stateOf } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { markAccessEntered } from './connections/records.ts'
import { startConsent } from './consent/startConsent.ts'
import { platformsOf } from './platforms.ts'

const PROVIDERS = [
  { id: 'gmail', nombre: 'Gmail', disponible: true },
  { id: 'outlook', nombre: 'Outlook', disponible: true },
]

/** The mail address at each connected provider. */
const mailboxesOf = stateOf(({ sample }: Organization) => new Map(sample ? [['gmail', 'compras@cruzdelsur.test']] : []))

export default function mailAccounts(demo: Demo) {
  const providerOf = (c: DemoContext) =>
    PROVIDERS.find(({ id }) => id === c.req.param('provider')) ?? rejectRequest(404, 'Elegí Gmail u Outlook.')

  function setMailbox(organization: Organization, provider: string, email?: string) {
    const mailboxes = mailboxesOf(organization, demo)
    if (email) mailboxes.set(provider, email)
    else mailboxes.delete(provider)
    const any = mailboxes.size > 0
    for (const platform of platformsOf(organization, demo))
      if (platform.connection === 'correo') platform.conectada = any
    markAccessEntered(demo, organization, any, ({ correo }) => correo)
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
    const { id, nombre: service } = providerOf(c)
    function allow() {
      setMailbox(session.organization, id, session.user.username)
      return '/?correo=ok'
    }
    const purpose = 'leer tu correo, sin enviar ni borrar nada'
    return c.json(startConsent(demo, session, { service, purpose, allow, cancelled: '/?correo=cancelado' }))
  })

  demo.api.delete('/mail/:provider', (c) => {
    setMailbox(requirePermission(c.var.session, 'conexiones').organization, providerOf(c).id)
    return c.json({ ok: true })
  })
}
