/*
 * Shows the mails in the demo's shared mailbox, as a page for a person or as data for a program.
 */
import { html } from 'hono/html'
import { joinWithDots } from '#base/text.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import type { Demo } from '../demo.ts'
import { type Mail, mailboxOf } from '../mailbox.ts'
import { renderPlainPage } from '../renderPlainPage.ts'

/**
 * The html tag escapes the inserted strings, so markup inside a mail shows up as text. The default
 * for the attachments lets the spread work when a mail has none.
 */
const renderMail = ({ from, to, cc, subject, text, attachments = [], link, sentAt }: Mail) =>
  html`<article>
    <h2>${subject}</h2>
    <small>${joinWithDots(from && `De ${from}`, `Para ${to}`, cc && `Copias ${cc}`, formatDateTime(sentAt), ...attachments)}</small>
    <p style="white-space: pre-line">${text}</p>
    ${link && html`<a href="${link}">${link}</a>`}
  </article>`

export default function addDemoMailboxRoutes(demo: Demo) {
  /** Responds with a page to a browser, and with a JSON list to any other client. */
  demo.site.get('/__demo/mail', (c) => {
    const mails = mailboxOf(demo, demo)
    // A request without an Accept header gets JSON as well.
    if (!c.req.header('accept')?.includes('text/html')) return c.json(mails)
    const lead = mails.length ? 'Los correos que el servidor habría enviado.' : 'Todavía no se envió ningún correo.'
    return c.html(renderPlainPage('Correo de demostración', html`<p>${lead}</p>${mails.map(renderMail)}`))
  })
}
