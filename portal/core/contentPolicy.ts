/**
 * What the portal may load, run and reach: the last barrier when something that the agent wrote slips past the checks
 * of `addresses.ts`. A screen that needs more widens it here by as little as it can, and never to `unsafe-eval`.
 */
const DIRECTIVES = [
  "default-src 'none'",
  // The PDF renderer's decoders are WebAssembly.
  "script-src 'self' 'wasm-unsafe-eval'",
  // Diagrams and dialogs write style elements of their own.
  "style-src 'self' 'unsafe-inline'",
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
export const ENTRY_PAGE_HEADERS = { 'content-security-policy': DIRECTIVES.join('; ') }
