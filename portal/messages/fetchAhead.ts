import { whenIdle } from '#base/whenIdle.ts'

/**
 * For code that draws answers. On a page that opens on a conversation it is wanted at once: what came after the text
 * would push the answer about.
 */
export function fetchAhead(fetchCode: () => void) {
  if (globalThis.location?.pathname.startsWith('/c/')) fetchCode()
  else whenIdle(fetchCode)
}
