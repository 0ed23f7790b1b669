/*
 * Provides the HTML frame shared by the site's pages: the head, the header, the legal footer and
 * the page's own script. A page passes its parts as `Page`, and `renderSitePage` inserts them into
 * one document. The `html` tag escapes plain strings such as titles and URLs, but inserts nested
 * `html` results as markup.
 */
import { html } from 'hono/html'
import type { SiteSettings } from './siteSettings.ts'

export type Markup = ReturnType<typeof html>
type Link = readonly [label: string, url: string]

type Page = { path: string; title: string; head: Markup; headerLinks: Link[]; moreFooterLinks?: Link[]; body: Markup }

/**
 * These links appear in every footer, and a page can also use them as its header links.
 */
export const LEGAL_LINKS: Link[] = [
  ['Términos', '/terminos/'],
  ['Privacidad', '/privacidad/'],
  ['Reembolsos', '/reembolsos/'],
]

const renderLinks = (list: Link[]) => list.map(([label, url]) => html`<a href="${url}">${label}</a>`)

/**
 * `path` must begin and end with a slash. It follows the bare origin in the canonical URL and
 * precedes `script.js`, so '/arrepentimiento/' loads '/arrepentimiento/script.js'.
 */
export function renderSitePage(
  settings: SiteSettings,
  { path, title, head, headerLinks, moreFooterLinks = [], body }: Page,
) {
  return html`<!doctype html>
<html lang="es-AR">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>${title} | BRIVOK AI</title>
    ${head}
    <link rel="canonical" href="${settings.portalOrigin}${path}" />
    <link rel="icon" href="/brivok-logo.svg" type="image/svg+xml" />
    <link rel="stylesheet" href="/site/site.css" />
    <script defer src="${path}script.js"></script>
  </head>
  <body class="auth-palette">
    <header>
      <a class="wordmark" href="/"><img src="/brivok-logo.svg" alt="" width="30" height="30" />BRIVOK AI</a>
      <nav aria-label="Principal">${renderLinks(headerLinks)}</nav>
    </header>
    <main>
      <h1>${title}</h1>
      ${body}
    </main>
    <footer>
      <p>BRIVOK AI · Un producto de <a href="${settings.makerSite}">Gallimantra</a></p>
      <nav aria-label="Legales">
        ${renderLinks([...LEGAL_LINKS, ['Botón de arrepentimiento', '/arrepentimiento/'], ...moreFooterLinks])}
      </nav>
    </footer>
  </body>
</html>`
}
