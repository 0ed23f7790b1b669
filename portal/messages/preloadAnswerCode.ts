import { whenIdle } from '#base/whenIdle.ts'

/**
 * Preloads code that renders answers: at once if the page opens with a conversation, otherwise when the browser is
 * idle. If that code arrived after the text, the answer would move.
 */
export function preloadAnswerCode(load: () => void) {
  if (globalThis.location?.pathname.startsWith('/c/')) load()
  else whenIdle(load)
}
