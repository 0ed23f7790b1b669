// The demo's consent page, which replaces those of Google and other services. Its path begins with `/api/mail/`,
// because the desktop program's window may open such pages.
import { html } from 'hono/html'
import type { Demo, DemoContext } from '../demo.ts'
import { renderPlainPage } from '../renderPlainPage.ts'
import { pendingConsentsOf } from './consent/createConsentPage.ts'

const PAGE = '/mail/consent/:ticket'

const renderExpiredConsentPage = (c: DemoContext) =>
  c.html(renderPlainPage('Este pedido ya se respondió', html`<p><a href="/">Volver a BRIVOK</a></p>`), 410)

export default function addConsentPageRoutes(demo: Demo) {
  demo.api.get(PAGE, (c) => {
    const request = pendingConsentsOf(c.var.session, demo).get(c.req.param('ticket'))
    if (!request) return renderExpiredConsentPage(c)
    const body = html`<p>Esta página es de la demostración: reemplaza a la de ${request.service} y no contacta a nadie.</p>
      <form method="post">
        <p>BRIVOK pide permiso para ${request.purpose}.</p>
        <button name="decision" value="allow">Permitir</button>
        <button name="decision" value="cancel" style="background: none; color: inherit">Cancelar</button>
      </form>`
    return c.html(renderPlainPage(`Conectar ${request.service}`, body))
  })

  demo.api.post(PAGE, async (c) => {
    const { decision } = await c.req.parseBody()
    const consents = pendingConsentsOf(c.var.session, demo)
    const request = consents.get(c.req.param('ticket'))
    if (!request) return renderExpiredConsentPage(c)
    consents.delete(c.req.param('ticket'))
    return c.redirect(decision === 'allow' ? request.allow() : request.cancelled, 303)
  })
}
