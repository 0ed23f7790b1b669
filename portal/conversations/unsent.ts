// A message that never reached the server is in no history, and must not be lost when a history is read.
import { findSentRecord, type HistoryPage } from '#core/chat/historyRecords.ts'
import { getLanguage } from '#locale/language.ts'
import { sendingTexts } from '#locale/texts/sending.ts'
import { textsIn } from '#locale/translate.ts'
import { returnToComposer } from './composerBus.ts'
import { isUnconfirmed, isUserMessage } from './messageParts.ts'
import type { ChatMessage, UnconfirmedMessage } from './messageTypes.ts'
import { idsBefore, takeUnconfirmedNote } from './unconfirmedNote.ts'

/** The history has brought back what an unsent edit was to replace, and others may have written since. */
function asNewMessage(question: UnconfirmedMessage): UnconfirmedMessage {
  const { options, knownIds } = question.unconfirmed
  return { ...question, unconfirmed: { knownIds, options: { ...options, replaceLast: false } } }
}

function placeWhereWritten(messages: ChatMessage[], { unconfirmed: { knownIds } }: UnconfirmedMessage): number {
  const place = messages.findIndex(
    (message) => isUserMessage(message) && message.dbId !== undefined && !knownIds.includes(message.dbId),
  )
  return place < 0 ? messages.length : place
}

/**
 * Carries the unsent turns of `shown` over to `recorded`, the messages of `page`. One that a later message has passed
 * keeps its place; the others stay at the end, where they can be sent again.
 */
export function withUnsentTurns(recorded: ChatMessage[], shown: ChatMessage[], page: HistoryPage): ChatMessage[] {
  const merged = [...recorded]
  for (const [index, question] of shown.entries()) {
    if (!isUnconfirmed(question) || findSentRecord(page.messages, question.text, idsBefore(question))) continue
    const later = shown.slice(index + 1)
    const next = later.findIndex(isUserMessage)
    const passed = later.some((message) => isUserMessage(message) && !message.unconfirmed)
    const turn = [asNewMessage(question), ...(next < 0 ? later : later.slice(0, next))]
    merged.splice(passed ? placeWhereWritten(merged, question) : merged.length, 0, ...turn)
  }
  return merged
}

/** What was on its way when an earlier page was closed, and did not arrive, goes back to the composer. */
export function recoverUnsent(conversationId: string, page: HistoryPage) {
  const note = takeUnconfirmedNote(conversationId)
  if (!note || findSentRecord(page.messages, note.text, note.knownIds)) return
  const reason = textsIn(getLanguage(), sendingTexts)(note.hadFiles ? 'send.recovered_no_files' : 'send.recovered')
  returnToComposer(conversationId, { text: note.text, sociedad: note.sociedad, reason })
}
