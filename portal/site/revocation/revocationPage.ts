/*
 * Builds the page on which a customer revokes a contract, and leaves the header, footer and script
 * tag to `renderSitePage`. The form is marked `novalidate`, so the browser does not block an
 * incomplete one; the page's script checks the name and the email address and writes problems into
 * `#error`. After a successful request, the script hides the form, puts the code into `#code` and
 * shows `#recorded`.
 */
import { html } from 'hono/html'
import { LEGAL_LINKS, renderSitePage } from '../sitePage.ts'
import type { SiteSettings } from '../siteSettings.ts'

/**
 * The markup is a contract with `script.ts` in the same folder. That script finds the form, its
 * button, `#error`, `#code` and `#recorded` by selector, and reads the fields `name` and `email`.
 * Rename them in both places. `data-contact` supplies the address for the message shown when a
 * request fails.
 */
export function renderRevocationPage(settings: SiteSettings) {
  const { contactEmail } = settings
  // The path needs its final slash, because `renderSitePage` appends `script.js` to it directly.
  return renderSitePage(settings, {
    path: '/arrepentimiento/',
    title: 'Botón de arrepentimiento',
    head: html`<meta name="robots" content="noindex,follow" />`,
    headerLinks: LEGAL_LINKS,
    body: html`<p class="lead">
        Si contrataste BRIVOK AI y querés revocar la contratación, pedilo acá, sin iniciar sesión ni hacer ningún otro
        trámite. Te damos un código de identificación en el momento y te lo enviamos por correo.
      </p>
      <form class="card" method="post" novalidate data-contact="${contactEmail}">
        <label>Nombre y apellido <input name="name" autocomplete="name" maxlength="100" required /></label>
        <label>Correo que usaste en tu cuenta <input name="email" type="email" autocomplete="email" maxlength="254" required /></label>
        <label>Empresa <small>(opcional)</small> <input name="company" autocomplete="organization" maxlength="160" /></label>
        <label>Detalle <small>(opcional)</small> <textarea name="detail" rows="4" maxlength="2000"></textarea></label>
        <label class="trap" aria-hidden="true">Sitio web <input name="website" tabindex="-1" autocomplete="off" /></label>
        <p id="error" role="alert" hidden></p>
        <button class="button main">Pedir el arrepentimiento</button>
      </form>
      <section id="recorded" class="card" tabindex="-1" hidden>
        <h2>Recibimos tu pedido</h2>
        <p>Este es tu código de identificación. Guardalo:</p>
        <p id="code"></p>
        <p>También te lo mandamos por correo. Gallimantra, la empresa que hace BRIVOK, te va a escribir a esa dirección para confirmar la revocación.</p>
      </section>
      <section>
        <h2>Más información</h2>
        <p>
          Podés revocar la contratación dentro de los 10 días corridos desde que contrataste, sin costo ni responsabilidad
          (artículo 34 de la Ley 24.240 de Defensa del Consumidor).
        </p>
        <p>
          Si preferís, escribinos a <a href="mailto:${contactEmail}?subject=Arrepentimiento">${contactEmail}</a> con el
          asunto “Arrepentimiento”.
        </p>
        <p><a href="/reembolsos/#arrepentimiento">El arrepentimiento en nuestra política de reembolsos</a></p>
      </section>`,
  })
}
