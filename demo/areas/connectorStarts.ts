import { createHash, randomBytes } from 'node:crypto'
import type { Demo } from '../demo.ts'
import { need } from '../routes/need.ts'

const token = () => randomBytes(32).toString('base64url')
const proofKey = () => ({
  code_challenge: createHash('sha256').update(token()).digest('base64url'),
  code_challenge_method: 'S256',
})

const SERVICES = [
  {
    start: '/commerce/mercadolibre/start',
    callback: '/api/commerce/mercadolibre/callback',
    page: 'https://auth.mercadolibre.com.ar/authorization',
    query: () => ({ state: `ml.${token()}`, ...proofKey() }),
  },
  {
    start: '/figma/start',
    callback: '/api/figma/callback',
    page: 'https://www.figma.com/oauth',
    query: () => ({ state: `figma.${token()}`, scope: 'current_user:read file_content:read', ...proofKey() }),
  },
  {
    start: '/invoicing/mail/start',
    callback: '/api/mail/callback',
    page: 'https://accounts.google.com/o/oauth2/v2/auth',
    query: () => ({ state: `invoice.${token()}`, scope: 'openid email https://www.googleapis.com/auth/gmail.send' }),
  },
]

/** The addresses have the real form, but no service knows this client: none of them will call back. */
export default function connectorStarts(demo: Demo) {
  for (const { start, callback, page, query } of SERVICES) {
    demo.api.post(start, (c) => {
      need(c.var.session, 'conexiones')
      const redirect_uri = new URL(callback, c.req.url).href
      const search = new URLSearchParams({ response_type: 'code', client_id: 'brivok-demo', redirect_uri, ...query() })
      return c.json({ url: `${page}?${search}` })
    })
  }
}
