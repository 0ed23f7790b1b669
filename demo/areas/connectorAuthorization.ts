import { createHash } from 'node:crypto'
import type { Session } from '../accounts.ts'
import type { Demo } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { newToken } from './accounts/tokenStore.ts'
import { type Consent, createConsentPage } from './consent/createConsentPage.ts'
import { createFigmaConsent } from './figma.ts'
import { createGmailConsent } from './invoicing/senders.ts'
import { createMarketplaceConsent } from './invoicing/shops/accounts.ts'

const createPkceParameters = () => ({
  code_challenge: createHash('sha256').update(newToken()).digest('base64url'),
  code_challenge_method: 'S256',
})

type Service = {
  start: string
  callback: string
  page: string
  query: () => Record<string, string>
  /** The texts and results of the demo's consent page for this service. */
  consent: (demo: Demo, session: Session) => Consent
}

const SERVICES: Service[] = [
  {
    start: '/commerce/mercadolibre/start',
    callback: '/api/commerce/mercadolibre/callback',
    page: 'https://auth.mercadolibre.com.ar/authorization',
    query: () => ({ state: `ml.${newToken()}`, ...createPkceParameters() }),
    consent: createMarketplaceConsent,
  },
  {
    start: '/figma/start',
    callback: '/api/figma/callback',
    page: 'https://www.figma.com/oauth',
    query: () => ({
      state: `figma.${newToken()}`,
      scope: 'current_user:read file_content:read',
      ...createPkceParameters(),
    }),
    consent: createFigmaConsent,
  },
  {
    start: '/invoicing/mail/start',
    callback: '/api/mail/callback',
    page: 'https://accounts.google.com/o/oauth2/v2/auth',
    query: () => ({ state: `invoice.${newToken()}`, scope: 'openid email https://www.googleapis.com/auth/gmail.send' }),
    consent: createGmailConsent,
  },
]

/**
 * Starts the authorization at other services. A browser gets a consent page of the demo. The desktop program accepts
 * only the services' real addresses, so it gets those, although the services do not know this client.
 */
export default function addConnectorAuthorizationRoutes(demo: Demo) {
  for (const { start, callback, page, query, consent } of SERVICES) {
    demo.api.post(start, (c) => {
      const session = requirePermission(c.var.session, 'conexiones')
      // A browser sends the screen's language or the page's address. The desktop program sends neither.
      const fromPage = c.req.header('x-idioma-pantalla') || c.req.header('referer')
      if (fromPage) return c.json(createConsentPage(demo, session, consent(demo, session)))
      const redirect_uri = new URL(callback, c.req.url).href
      const search = new URLSearchParams({ response_type: 'code', client_id: 'brivok-demo', redirect_uri, ...query() })
      return c.json({ url: `${page}?${search}` })
    })
  }
}
