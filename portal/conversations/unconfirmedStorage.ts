// Until the server has it, a message exists only in this page. Its note outlasts the page.
// Notes lie among the drafts, so they leave with their user and wait with their company.
import { asList, asNumber, asRecord, asText, parseJson } from '#base/values.ts'
import type { RecordId } from '#core/chat/historyRecords.ts'
import { sectionChatContext } from '#core/chat/sectionContext.ts'
import { draftIdsWithPrefix, loadDraft, saveDraft } from '#core/drafts.ts'
import { isUnconfirmed, nextMessageId } from './messageParts.ts'
import type { ChatMessage, UnconfirmedMessage } from './messageTypes.ts'

/** Enough to find the place again, even when edits have since replaced the last of them. */
const MAX_STORED_IDS = 20

let keyCount = 0

/** Sorts as the messages were written. Each has a note of its own, so that two tabs never write over each other. */
export const newStorageKey = () =>
  `${Date.now()}-${String(++keyCount).padStart(6, '0')}-${Math.random().toString(36).slice(2)}`

/** The notes that this page has seen in the storage, which may also refuse them. */
const storedKeys = new Set<string>()

const draftIdPrefix = (conversationId: string) => `sin-confirmar:${conversationId}:`
const draftIdOf = (conversationId: string, { unconfirmed }: UnconfirmedMessage) =>
  draftIdPrefix(conversationId) + unconfirmed.key

/** Another tab that shows the message has sent or discarded it. */
export const wasSettledElsewhere = (conversationId: string, question: UnconfirmedMessage) =>
  storedKeys.has(question.unconfirmed.key) && !loadDraft(draftIdOf(conversationId, question))

export const removeUnconfirmed = (conversationId: string, question: UnconfirmedMessage) =>
  saveDraft(draftIdOf(conversationId, question), '')

function saveNote(conversationId: string, question: UnconfirmedMessage) {
  const { options, filesLost, knownIds, replacedId, twinIds, key } = question.unconfirmed
  const { files, sociedad, seccion, contexto } = options
  const hadFiles = Boolean(filesLost || files?.length)
  const ids = { knownIds: knownIds.slice(-MAX_STORED_IDS), replacedId, twinIds }
  const id = draftIdOf(conversationId, question)
  saveDraft(id, JSON.stringify({ text: question.text, sociedad, seccion, contexto, hadFiles, ...ids }))
  if (loadDraft(id)) storedKeys.add(key)
}

/** Keeps a note for every message of the transcript that the server has not shown, and for no other. */
export function storeUnconfirmed(conversationId: string, before: ChatMessage[], after: ChatMessage[]) {
  const [were, are] = [before.filter(isUnconfirmed), after.filter(isUnconfirmed)]
  const stays = ({ unconfirmed: { key } }: UnconfirmedMessage) => are.some((one) => one.unconfirmed.key === key)
  for (const one of were) if (!stays(one)) removeUnconfirmed(conversationId, one)
  for (const question of are) {
    const known = were.find(({ id }) => id === question.id)
    if (known !== question && !(known && wasSettledElsewhere(conversationId, known))) saveNote(conversationId, question)
  }
}

function parseNote(key: string, stored: string): UnconfirmedMessage[] {
  const { text, sociedad, hadFiles, knownIds, replacedId, twinIds, ...place } = asRecord(parseJson(stored))
  if (typeof text !== 'string') return []
  const company = asText(sociedad) || undefined
  const unconfirmed = {
    key,
    options: { sociedad: company, ...sectionChatContext(place) },
    filesLost: hadFiles === true,
    knownIds: asList(knownIds) as RecordId[],
    replacedId: replacedId as RecordId | undefined,
    twinIds: asList(twinIds) as RecordId[],
  }
  const at = asNumber(Number.parseInt(key, 10)) ?? 0
  return [{ id: nextMessageId(), role: 'user', at, text, sociedad: company, unconfirmed }]
}

/** The messages that an earlier page, or another tab, has noted, oldest first. One that cannot be read is passed over. */
export function loadUnconfirmed(conversationId: string): UnconfirmedMessage[] {
  const start = draftIdPrefix(conversationId)
  const noted = draftIdsWithPrefix(start)
    .sort()
    .flatMap((id) => {
      try {
        return parseNote(id.slice(start.length), loadDraft(id))
      } catch {
        return []
      }
    })
  for (const { unconfirmed } of noted) storedKeys.add(unconfirmed.key)
  return noted
}

export function removeAllUnconfirmed(conversationId: string) {
  for (const question of loadUnconfirmed(conversationId)) removeUnconfirmed(conversationId, question)
}
