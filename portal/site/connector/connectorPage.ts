/*
 * Builds the public guide page for the AI connector. The connector address is derived from the
 * portal origin once and then passed to the search metadata, the copy box, the assistant tabs and
 * the English section. Content that doesn't depend on the settings is rendered when the module
 * loads and reused for each page. The finished head and body go to the shared site layout.
 */
import { html, raw } from 'hono/html'
import { buildConnectorUrl, CONNECTOR_GUIDE_PATH } from '#core/aiConnector.ts'
import { renderSitePage } from '../sitePage.ts'
import type { SiteSettings } from '../siteSettings.ts'
import { renderAssistantTabs, renderCopyBox } from './assistantTabs.ts'
import { EXAMPLE_QUESTIONS, FREQUENT_QUESTIONS } from './questions.ts'

/**
 * The title promises one minute, and the structured data repeats that as a duration, so the two
 * should change together.
 */
const TITLE = 'Conectá BRIVOK a ChatGPT o Claude en un minuto'
const DESCRIPTION =
  'Preguntale a tu asistente de IA por los bancos, las tarjetas, los impuestos y el stock de tu empresa. Pegás una dirección, ingresás con tu cuenta y listo.'
/**
 * The links in the body carry these campaign parameters; the one in the header goes to the plain
 * sign-up path.
 */
const SIGN_UP = '/signup?utm_source=conector&utm_medium=landing'

/**
 * Produces the tags that search engines and link previews read. The origin is joined directly to
 * paths that start with a slash, as in the image address, so it must not end with one. Previews
 * need these absolute addresses because they are read outside the page.
 */
function renderSearchMetadata(origin: string, connectorUrl: string) {
  // The pairs of name and text keep the list short, and their order is the order of the steps in
  // the structured data.
  const step = [
    ['Copiá la dirección', `Copiá ${connectorUrl}.`],
    ['Agregá el conector', 'Pegala en tu asistente como un conector personalizado.'],
    ['Ingresá y aprobá', 'Ingresá con tu cuenta de BRIVOK, elegí la empresa y aprobá.'],
  ].map(([name, text]) => ({ '@type': 'HowToStep', name, text }))
  // PT1M is the ISO 8601 form of one minute.
  const howTo = { '@context': 'https://schema.org', '@type': 'HowTo', name: TITLE, totalTime: 'PT1M', step }
  // The JSON goes in through raw because a script element doesn't decode entities: escaped quotes
  // would stay as &quot; and the data couldn't be parsed. The other values are ordinary attributes
  // and are escaped by the template.
  return html`<meta name="description" content="${DESCRIPTION}" />
    <meta property="og:type" content="website" />
    <meta property="og:title" content="${TITLE}" />
    <meta property="og:description" content="${DESCRIPTION}" />
    <meta property="og:url" content="${origin}${CONNECTOR_GUIDE_PATH}" />
    <meta property="og:image" content="${origin}/apple-touch-icon.png" />
    <meta name="twitter:card" content="summary" />
    <script type="application/ld+json">${raw(JSON.stringify(howTo))}</script>`
}

/**
 * Each subject becomes a card with its questions in the order written. The nested arrays can go
 * straight into the template, which joins them without separators.
 */
const examples = Object.entries(EXAMPLE_QUESTIONS).map(
  ([subject, questions]) =>
    html`<div class="card"><h3>${subject}</h3>${questions.map((question) => html`<p><q>${question}</q></p>`)}</div>`,
)

/**
 * The details element opens and closes without any script, so the answers work even if the page's
 * script doesn't run.
 */
const frequentQuestions = Object.entries(FREQUENT_QUESTIONS).map(
  ([question, answer]) => html`<details><summary>${question}</summary><p>${answer}</p></details>`,
)

/**
 * These statements describe what the connector may do and what is recorded, and the English
 * section repeats the read-only and disconnect promises. A change in that behaviour has to reach
 * both texts.
 */
const DATA_CONTROL = html`<ul>
  <li><b>Solo lectura.</b> El conector nunca emite, cambia ni envía nada, y ve solamente lo que vos ves de la empresa que elegiste.</li>
  <li><b>Los importes salen de la fuente.</b> Son las cifras de cada banco, tarjeta u organismo, nunca una estimación.</li>
  <li>
    <b>Lo desconectás cuando quieras</b> desde BRIVOK, en Cuenta → Apps conectadas. Los administradores ven qué consultó
    cada app y cuándo; los resultados no se guardan.
  </li>
  <li>
    Los resultados viajan a la IA que conectaste, que los trata según sus propias condiciones de privacidad. Leé nuestra
    <a href="/privacidad/">política de privacidad</a>.
  </li>
</ul>`

/**
 * The lang attribute tells screen readers and translators that this part isn't in Spanish. Its id
 * can be linked to as #en without affecting the tabs, since none of them has that id. Fixed
 * template text isn't escaped, which is why the ampersand is written as an entity by hand.
 */
const renderEnglishSection = (connectorUrl: string, supportEmail: string) => html`<section id="en" lang="en">
  <h2>In English</h2>
  <p>
    BRIVOK works with Claude, ChatGPT, Cursor, VS Code, Claude Code, Copilot Studio and Gemini CLI. Add
    <code>${connectorUrl}</code> as a connector and sign in with your BRIVOK account (OAuth). In Claude, go to Settings →
    Connectors → Add custom connector. In ChatGPT, turn on Developer mode under Settings → Apps &amp; Connectors →
    Advanced, then choose Create.
  </p>
  <p>
    Access is read-only, and you can disconnect at any time from Account → Connected apps. See our
    <a href="/en/privacy/">privacy policy</a> and <a href="/en/terms/">terms</a>, or write to
    <a href="mailto:${supportEmail}">${supportEmail}</a> for help.
  </p>
</section>`

/**
 * Needs the settings for the origin, the assistant links and the support address; everything else
 * on the page is fixed text.
 */
export function renderConnectorPage(settings: SiteSettings) {
  // Computed once so that the address to copy, the steps and the metadata can't differ.
  const connectorUrl = buildConnectorUrl(settings.portalOrigin)
  return renderSitePage(settings, {
    path: CONNECTOR_GUIDE_PATH,
    title: TITLE,
    head: renderSearchMetadata(settings.portalOrigin, connectorUrl),
    headerLinks: [['Crear cuenta', '/signup']],
    moreFooterLinks: [['English', '/en/refunds/']],
    body: html`<p class="lead">
        Preguntale a tu asistente de IA por tus bancos, tarjetas, Mercado Pago, retenciones, stock, ventas, compras y
        libros contables. Te responde con los importes exactos de cada fuente y con tus mismos permisos.
      </p>
      ${renderCopyBox(connectorUrl, 'Copiar dirección')}
      <p class="note">
        Es lo único que tenés que pegar. Después tu asistente te pide ingresar con tu cuenta de BRIVOK, elegir la empresa
        y aprobar. ¿No tenés cuenta? <a href="${SIGN_UP}">Creá una</a>.
      </p>
      <section><h2>Elegí tu asistente</h2>${renderAssistantTabs(connectorUrl, settings)}</section>
      <section><h2>Qué le podés preguntar</h2><div class="examples">${examples}</div></section>
      <section><h2>Tus datos, bajo tu control</h2>${DATA_CONTROL}</section>
      <section><h2>Preguntas frecuentes</h2><div>${frequentQuestions}</div></section>
      <section class="closing">
        <h2>¿Todavía no usás BRIVOK?</h2>
        <p>Creá tu cuenta, conectá tu banco o Mercado Pago y en minutos ya podés preguntarle a tu IA.</p>
        <a class="button main" href="${SIGN_UP}">Crear cuenta</a>
      </section>
      ${renderEnglishSection(connectorUrl, settings.supportEmail)}`,
  })
}
