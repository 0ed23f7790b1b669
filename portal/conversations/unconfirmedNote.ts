// From the send until the server shows it, a message exists only in this page. This note outlasts the page.
import { asList, asRecord, asText, parseJson } from '#base/values.ts'
import type { RecordId } from '#core/chat/historyRecords.ts'
import { loadDraft, saveDraft } from './drafts.ts'
import { isUnconfirmed } from './messageParts.ts'
import type { UnconfirmedMessage, UserMessage } from './messageTypes.ts'

type Note = { text: string; knownIds: RecordId[]; sociedad?: string; hadFiles: boolean }

/** Kept among the drafts, so that it leaves with its user and waits with its company. */
const noteId = (conversationId: string) => `sin-confirmar:${conversationId}`

/** Leaves out the message that this one replaces: a question that was only asked again is safe in the history. */
export function idsBefore({ unconfirmed: { options, knownIds } }: UnconfirmedMessage): RecordId[] {
  return options.replaceLast ? knownIds.slice(0, -1) : knownIds
}

function noteOn(question: UnconfirmedMessage): Note {
  const { sociedad, files } = question.unconfirmed.options
  return { text: question.text, knownIds: idsBefore(question), sociedad, hadFiles: Boolean(files?.length) }
}

export function noteLastQuestion(conversationId: string, question?: UserMessage) {
  saveDraft(noteId(conversationId), question && isUnconfirmed(question) ? JSON.stringify(noteOn(question)) : '')
}

export const hasUnconfirmedNote = (conversationId: string) => Boolean(loadDraft(noteId(conversationId)))

export function takeUnconfirmedNote(conversationId: string): Note | undefined {
  const { text, knownIds, sociedad, hadFiles } = asRecord(parseJson(loadDraft(noteId(conversationId))))
  saveDraft(noteId(conversationId), '')
  if (typeof text !== 'string') return undefined
  return { text, knownIds: asList(knownIds) as RecordId[], sociedad: asText(sociedad), hadFiles: hadFiles === true }
}
