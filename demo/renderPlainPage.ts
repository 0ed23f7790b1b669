import { html, raw } from 'hono/html'

type Markup = ReturnType<typeof html>

const STYLE = `
  :root { color-scheme: light dark; --accent: light-dark(#2a187c, #c1b5ff); --line: light-dark(#e2dff0, #35323f) }
  body { max-width: 640px; margin: 0 auto; padding: 32px 24px; font: 15px/1.6 system-ui, sans-serif }
  a { color: var(--accent); overflow-wrap: anywhere }
  header a { display: flex; gap: 10px; align-items: center; color: inherit; font-weight: 700; text-decoration: none }
  h1 { margin: 40px 0 8px; line-height: 1.25 }
  h2 { margin: 0; font-size: 17px }
  article, form { margin-top: 16px; padding: 16px 20px; border: 1px solid var(--line); border-radius: 16px }
  form, label { display: grid; gap: 8px }
  input, button { padding: 10px 14px; border: 1px solid var(--line); border-radius: 10px; font: inherit }
  button { background: var(--accent); color: Canvas; font-weight: 600; cursor: pointer }
`

/** Renders a page outside the portal. */
export function renderPlainPage(title: string, body: Markup): Markup {
  return html`<!doctype html>
    <html lang="es">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>${title} | BRIVOK AI</title>
      <link rel="icon" href="/brivok-logo.svg" />
      <style>${raw(STYLE)}</style>
      <header><a href="/"><img src="/brivok-logo.svg" alt="" width="30" height="30" />BRIVOK AI</a></header>
      <main><h1>${title}</h1>${body}</main>
    </html>`
}
