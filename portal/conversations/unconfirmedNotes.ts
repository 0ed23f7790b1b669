import { asList } from '#base/values.ts'
import type { RecordId } from '#core/chat/historyRecords.ts'
import { messageNotes } from './messageNotes.ts'
import { isUnconfirmed, nextMessageId } from './messageParts.ts'
import type { ChatMessage, UnconfirmedMessage } from './messageTypes.ts'

/** Enough to find the place again, even when edits have since replaced the last of them. */
const IDS_NOTED = 20

const notesOf = (conversationId: string) => messageNotes('sin-confirmar', conversationId)

/** The notes that this page has seen in the storage, which may also refuse them. */
const seen = new Set<string>()

/** Another tab that shows the message has sent or discarded it. */
export const wasSettledElsewhere = (conversationId: string, { unconfirmed: { key } }: UnconfirmedMessage) =>
  seen.has(key) && !notesOf(conversationId).has(key)

/** Keeps a note for every message of the transcript that the server has not shown, and for no other. */
export function noteUnconfirmed(conversationId: string, before: ChatMessage[], after: ChatMessage[]) {
  const [were, are] = [before.filter(isUnconfirmed), after.filter(isUnconfirmed)]
  const notes = notesOf(conversationId)
  const stays = ({ unconfirmed: { key } }: UnconfirmedMessage) => are.some((one) => one.unconfirmed.key === key)
  for (const one of were) if (!stays(one)) notes.remove(one.unconfirmed.key)
  for (const question of are) {
    const known = were.find(({ id }) => id === question.id)
    if (known === question || (known && wasSettledElsewhere(conversationId, known))) continue
    const { text, unconfirmed } = question
    const { knownIds, replacedId, twinIds } = unconfirmed
    const ids = { knownIds: knownIds.slice(-IDS_NOTED), replacedId, twinIds }
    notes.write(unconfirmed.key, { text, ...unconfirmed }, ids)
    if (notes.has(unconfirmed.key)) seen.add(unconfirmed.key)
  }
}

/** The messages that an earlier page, or another tab, has noted. */
export function notedQuestions(conversationId: string): UnconfirmedMessage[] {
  return notesOf(conversationId)
    .read()
    .map(({ at, text, fields, ...kept }) => {
      seen.add(kept.key)
      const [knownIds, twinIds] = [fields.knownIds, fields.twinIds].map((ids) => asList(ids) as RecordId[])
      const ids = { knownIds: knownIds ?? [], replacedId: fields.replacedId as RecordId | undefined, twinIds }
      return { id: nextMessageId(), role: 'user', at, text, unconfirmed: { ...kept, ...ids } }
    })
}

export const forgetNote = (conversationId: string, { unconfirmed }: UnconfirmedMessage) =>
  notesOf(conversationId).remove(unconfirmed.key)

export function forgetNotes(conversationId: string) {
  const notes = notesOf(conversationId)
  for (const { key } of notes.read()) notes.remove(key)
}
