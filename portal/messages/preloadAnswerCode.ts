import { whenIdle } from '#base/whenIdle.ts'

/**
 * Preloads code that renders answers: at once if the page opens with a conversation, otherwise when the browser is
 * idle. If the code arrived only after the text, the answer would change its height while the user is reading.
 */
export function preloadAnswerCode(load: () => void) {
  if (globalThis.location?.pathname.startsWith('/c/')) load()
  else whenIdle(load)
}
