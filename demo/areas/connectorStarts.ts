import { createHash } from 'node:crypto'
import type { Session } from '../accounts.ts'
import type { Demo } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { newToken } from './accounts/tokenStore.ts'
import { type Consent, startConsent } from './consent/startConsent.ts'
import { figmaConsent } from './figma.ts'
import { gmailConsent } from './invoicing/senders.ts'
import { marketplaceConsent } from './invoicing/shops/accounts.ts'

const createProofKey = () => ({
  code_challenge: createHash('sha256').update(newToken()).digest('base64url'),
  code_challenge_method: 'S256',
})

type Service = {
  start: string
  callback: string
  page: string
  query: () => Record<string, string>
  /** What the browser shows on the demo's consent page, which replaces the service's own. */
  consent: (demo: Demo, session: Session) => Consent
}

const SERVICES: Service[] = [
  {
    start: '/commerce/mercadolibre/start',
    callback: '/api/commerce/mercadolibre/callback',
    page: 'https://auth.mercadolibre.com.ar/authorization',
    query: () => ({ state: `ml.${newToken()}`, ...createProofKey() }),
    consent: marketplaceConsent,
  },
  {
    start: '/figma/start',
    callback: '/api/figma/callback',
    page: 'https://www.figma.com/oauth',
    query: () => ({ state: `figma.${newToken()}`, scope: 'current_user:read file_content:read', ...createProofKey() }),
    consent: figmaConsent,
  },
  {
    start: '/invoicing/mail/start',
    callback: '/api/mail/callback',
    page: 'https://accounts.google.com/o/oauth2/v2/auth',
    query: () => ({ state: `invoice.${newToken()}`, scope: 'openid email https://www.googleapis.com/auth/gmail.send' }),
    consent: gmailConsent,
  },
]

/**
 * The desktop program checks these addresses, so they look real. But no service knows this client or will call back.
 */
export default function connectorStarts(demo: Demo) {
  for (const { start, callback, page, query, consent } of SERVICES) {
    demo.api.post(start, (c) => {
      const session = requirePermission(c.var.session, 'conexiones')
      // Only a page sends its language or its own address. The desktop program sends neither.
      const fromPage = c.req.header('x-idioma-pantalla') || c.req.header('referer')
      if (fromPage) return c.json(startConsent(demo, session, consent(demo, session)))
      const redirect_uri = new URL(callback, c.req.url).href
      const search = new URLSearchParams({ response_type: 'code', client_id: 'brivok-demo', redirect_uri, ...query() })
      return c.json({ url: `${page}?${search}` })
    })
  }
}
