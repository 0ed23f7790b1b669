import { randomBytes } from 'node:crypto'
import { type Demo, rejectRequest } from '../demo.ts'
import { sendMail } from '../mailbox.ts'
import { parseTextFields, requireSystemAdminSession } from './accounts/users.ts'
import { mailPreferenceTokensOf } from './accounts/welcomeMail.ts'

const MAX_KEPT_MEASUREMENTS = 500

function requireSender({ name, email }: { name: string; email: string }) {
  if (!name.trim() || !/^[^\s@]+@[^\s@]+$/.test(email.trim()))
    rejectRequest(400, 'Completá tu nombre y un correo válido.')
}

/**
 * Stores what visitors send without a session. If the hidden field `website` of a form is filled, the sender is a bot.
 * It gets the usual response, but nothing is stored.
 */
export default function addVisitorRoutes(demo: Demo) {
  const requests: object[] = []
  const revocations: object[] = []
  let measurements: unknown[] = []
  const withTimestamp = (fields: object) => ({ ...fields, created_at: demo.timestamp() })

  demo.openApi.post('/access-request', async (c) => {
    const { website, ...request } = await parseTextFields(c, 'name', 'company', 'email', 'need', 'website')
    requireSender(request)
    if (!website) requests.unshift(withTimestamp(request))
    return c.json({ ok: true })
  })

  demo.api.get('/system/access-requests', (c) => {
    requireSystemAdminSession(c)
    return c.json({ requests })
  })

  demo.openApi.post('/auth/email-preferences', async (c) => {
    const user = mailPreferenceTokensOf(demo, demo).find((await parseTextFields(c, 'token')).token)
    if (!user) rejectRequest(400, 'Este enlace ya no sirve. Abrí el de un correo más reciente.')
    user.declinesHelpMail = true
    return c.json({ ok: true })
  })

  demo.openApi.post('/arrepentimiento', async (c) => {
    const { website, ...request } = await parseTextFields(c, 'name', 'email', 'company', 'detail', 'website')
    requireSender(request)
    const code = `ARR-${randomBytes(4).toString('hex').toUpperCase()}`
    if (!website) {
      revocations.unshift(withTimestamp({ ...request, code }))
      const text = `Recibimos tu pedido de arrepentimiento. Tu código de identificación es ${code}.`
      sendMail(demo, { to: request.email.trim(), subject: 'Recibimos tu pedido', text })
    }
    return c.json({ code })
  })

  demo.site.post('/__metrics/event', async (c) => {
    const batch: unknown = await c.req.json()
    measurements = [...measurements, batch].slice(-MAX_KEPT_MEASUREMENTS)
    return c.body(null, 204)
  })

  demo.site.get('/__demo/received', (c) => c.json({ requests, revocations, measurements }))
}
