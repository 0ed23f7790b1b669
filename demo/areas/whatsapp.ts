import { randomInt } from 'node:crypto'
import { html } from 'hono/html'
import { asText } from '#base/values.ts'
import type { WhatsappLink } from '#core/api/channels.ts'
import { MINUTE_MS } from '#locale/calendar.ts'
import type { User } from '../accounts.ts'
import { type Demo, rejectRequest } from '../demo.ts'
import { renderPlainPage } from '../renderPlainPage.ts'
import { parseBody } from '../routes/requestValues.ts'
import { createTokenStore, newToken } from './accounts/tokenStore.ts'
import { createSharedWhatsappNumber } from './channels/sharedWhatsappNumber.ts'

const SAMPLE_PHONE = '+54 9 11 5555-0142'
const SCAN = html`El teléfono de BRIVOK espera su código.
  <form method="post" action="/__demo/whatsapp/scan"><button>Escanear el código</button></form>`

function renderPhonePage(phone: string, reply?: ReturnType<typeof html>) {
  return renderPlainPage(
    'WhatsApp de demostración',
    html`<p>Esta página hace de teléfono: escribile al número de BRIVOK.</p>
      ${reply && html`<article>${reply}</article>`}
      <form method="post">
        <label>Tu número <input name="phone" value="${phone}" required /></label>
        <label>Mensaje <input name="text" placeholder="Hola" autofocus required /></label>
        <button>Enviar</button>
      </form>`,
  )
}

export default function addWhatsappRoutes(demo: Demo) {
  const links = createTokenStore<string>(demo, 30 * MINUTE_MS)
  const codes = createTokenStore<{ phone: string; user: User }>(demo, 10 * MINUTE_MS)
  const number = createSharedWhatsappNumber(demo)

  function replyTo(phone: string, text: string) {
    if (!number.isConnected()) return html`El número de BRIVOK no está conectado.`
    const code = /^VINCULAR\s+(\S+)$/i.exec(text.trim())?.[1]
    if (code) {
      const waiting = codes.find(code)
      if (waiting?.phone !== phone) return html`Ese código venció o no es de este número.`
      codes.remove(code)
      links.removeAllFor(phone)
      number.link(waiting.user, phone)
    }
    const owner = number.ownerOf(phone)
    if (owner) return html`Este número está vinculado a la cuenta de ${owner.name}.`
    const link = `/whatsapp-login#${links.issue(phone, newToken())}`
    return html`Para hablar con BRIVOK, vinculá tu cuenta: <a href="${link}" target="_blank">${link}</a>`
  }

  demo.api.post('/whatsapp/link', async (c) => {
    const { token, confirmar } = await parseBody(c)
    const phone =
      links.find(asText(token)) ?? rejectRequest(400, 'Este enlace venció. Escribinos por WhatsApp para pedir otro.')
    if (!confirmar) return c.json<WhatsappLink>({ telefono: phone })
    const codigo = codes.issue({ phone, user: c.var.session.user }, String(randomInt(100_000, 1_000_000)))
    return c.json<WhatsappLink>({ codigo })
  })

  demo.site.get('/__demo/whatsapp', (c) => c.html(renderPhonePage(SAMPLE_PHONE, number.showsCode() ? SCAN : undefined)))
  demo.site.post('/__demo/whatsapp/scan', (c) => {
    number.scanCode()
    return c.redirect('/__demo/whatsapp', 303)
  })
  demo.site.post('/__demo/whatsapp', async (c) => {
    const { phone, text } = await c.req.parseBody()
    return c.html(renderPhonePage(asText(phone), replyTo(asText(phone), asText(text))))
  })
}
