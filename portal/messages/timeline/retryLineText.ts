/*
 * Builds the text of a retry notice, in Spanish unless a language is given.
 */
import type { RetryNotice } from '#core/chat/streamEvents.ts'
import type { Language } from '#locale/language.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { textsIn } from '#locale/translate.ts'

/**
 * Any other reason, or none, counts as a dropped connection.
 */
function reasonTextKey(motivo: string | undefined) {
  if (motivo === 'ocupado') return 'msg.retry_busy'
  return motivo === 'caido' ? 'msg.retry_down' : 'msg.retry_dropped'
}

export function retryLineText({ attempt, max, waitMs, motivo }: RetryNotice, language: Language = 'es'): string {
  const t = textsIn(language, messageTexts)
  // Seconds are rounded up, so 1001 ms gives `2 s`. Shorter waits stay in milliseconds and are at
  // least 1.
  const wait = waitMs >= 1000 ? `${Math.ceil(waitMs / 1000)} s` : `${Math.max(1, Math.round(waitMs))} ms`
  return t('msg.retry', { attempt, max, wait, reason: t(reasonTextKey(motivo)) })
}
