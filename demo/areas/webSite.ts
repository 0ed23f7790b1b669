import { html } from 'hono/html'
import type { Demo } from '../demo.ts'
import { renderPlainPage } from '../renderPlainPage.ts'

/** Placeholders for the pages of the web site to which the portal links. */
const PAGES = [
  ['/terminos/', 'Términos', 'los términos y condiciones del servicio'],
  ['/privacidad/', 'Privacidad', 'la política de privacidad'],
  ['/reembolsos/', 'Reembolsos', 'la política de reembolsos'],
  ['/conexiones/', 'Conexiones', 'los bancos, entidades y servicios que se pueden conectar'],
  ['/en/terms/', 'Terms', 'los términos y condiciones en inglés'],
  ['/en/privacy/', 'Privacy', 'la política de privacidad en inglés'],
  ['/en/refunds/', 'Refunds', 'la política de reembolsos en inglés'],
  ['/desktop/download/windows', 'Descargar para Windows', 'el instalador de la aplicación para Windows'],
] as const

export default function addWebSiteRoutes(demo: Demo) {
  for (const [path, title, content] of PAGES) {
    const body = html`<p>Este es el servidor de demostración. En esta dirección, el sitio de BRIVOK ofrece ${content}.</p>
      <p><a href="/">Volver al inicio</a></p>`
    demo.site.get(path, (c) => c.html(renderPlainPage(title, body)))
  }
}
