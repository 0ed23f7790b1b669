import { runWhenIdle } from '#base/runWhenIdle.ts'

/**
 * Preloads code that renders answers, since an answer would change its height if this code arrived after the text. If
 * the page opens with a conversation, loads the code at once, otherwise when the browser is idle.
 */
export function preloadAnswerCode(load: () => void) {
  if (globalThis.location?.pathname.startsWith('/c/')) load()
  else runWhenIdle(load)
}
