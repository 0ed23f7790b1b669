/**
 * What the portal may load, run and reach: the last barrier when something that the agent wrote slips past the checks
 * of `safeUrls.ts`. A screen that needs more widens it here by as little as it can, and never to `unsafe-eval`.
 */
const DIRECTIVES = [
  "default-src 'none'",
  // The PDF renderer's decoders are WebAssembly.
  "script-src 'self' 'wasm-unsafe-eval'",
  // Diagrams and dialogs write style elements of their own.
  "style-src 'self' 'unsafe-inline'",
  // Only the previews of linked designs come from other hosts: `safeImageSource` keeps all else that strangers name away.
  "img-src 'self' https: data: blob:",
  "font-src 'self' data:",
  "media-src 'self' blob:",
  "connect-src 'self'",
  "worker-src 'self'",
  "frame-src 'self'",
  "base-uri 'none'",
  "form-action 'self'",
  "frame-ancestors 'none'",
]

/** For whoever serves the portal's entry page, and for that page only: the server's documents have their own. */
export const ENTRY_PAGE_HEADERS = {
  'content-security-policy': DIRECTIVES.join('; '),
  // An unused reset link is an address of ours, and the scripts of the next page could pass it on.
  'referrer-policy': 'strict-origin',
}

/** For a widget's own page, which the agent writes. It stays in its sandbox even as the page of a whole window. */
export const WIDGET_PAGE_SANDBOX = 'sandbox allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox'

/** Such a page holds the company's figures and runs scripts, so it may load nothing whose address could carry them out. */
export const WIDGET_PAGE_POLICY = [
  WIDGET_PAGE_SANDBOX,
  "default-src 'none'",
  "script-src 'unsafe-inline'",
  "style-src 'unsafe-inline'",
  'img-src data: blob:',
  'font-src data:',
  "form-action 'none'",
].join('; ')
