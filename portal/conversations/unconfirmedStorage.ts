// Stores a copy of each message until the server has confirmed it, so that the message survives a reload. Like drafts,
// the copies are deleted when the user signs out or another user signs in, and kept when the company changes.
import { asList, asNumber, asRecord, asText, parseJson } from '#base/values.ts'
import type { RecordId } from '#core/chat/historyRecords.ts'
import { sectionChatContext } from '#core/chat/sectionContext.ts'
import { draftIdsWithPrefix, loadDraft, saveDraft } from '#core/drafts.ts'
import { isUnconfirmed, nextMessageId } from './messageParts.ts'
import type { ChatMessage, UnconfirmedMessage } from './messageTypes.ts'

/**
 * How many ids of earlier messages are stored with a copy, to find the message's position in the history. One id is not
 * enough, since an edit may have replaced that message.
 */
const MAX_STORED_IDS = 20

let keyCount = 0

/**
 * Returns a unique key that sorts by the time of creation. Each message has its own key, so that two tabs never
 * overwrite each other's copies.
 */
export const createStorageKey = () =>
  `${Date.now()}-${String(++keyCount).padStart(6, '0')}-${Math.random().toString(36).slice(2)}`

/** The keys of the copies that are known to be stored. A copy may be missing, because the storage was full. */
const storedKeys = new Set<string>()

const messageCopyIdPrefix = (conversationId: string) => `sin-confirmar:${conversationId}:`
const messageCopyId = (conversationId: string, { unconfirmed }: UnconfirmedMessage) =>
  messageCopyIdPrefix(conversationId) + unconfirmed.key

/** Whether the message was sent or discarded in another tab that shows it, too. */
export const wasSentOrDiscardedInOtherTab = (conversationId: string, question: UnconfirmedMessage) =>
  storedKeys.has(question.unconfirmed.key) && !loadDraft(messageCopyId(conversationId, question))

export const removeMessageCopy = (conversationId: string, question: UnconfirmedMessage) =>
  saveDraft(messageCopyId(conversationId, question), '')

function storeMessageCopy(conversationId: string, question: UnconfirmedMessage) {
  const { options, filesLost, knownIds, replacedId, twinIds, key } = question.unconfirmed
  const { files, sociedad, seccion, contexto } = options
  const hadFiles = Boolean(filesLost || files?.length)
  const ids = { knownIds: knownIds.slice(-MAX_STORED_IDS), replacedId, twinIds }
  const id = messageCopyId(conversationId, question)
  saveDraft(id, JSON.stringify({ text: question.text, sociedad, seccion, contexto, hadFiles, ...ids }))
  if (loadDraft(id)) storedKeys.add(key)
}

/**
 * Updates the stored copies after a change of the transcript: adds messages that are unconfirmed now, and removes
 * messages that were confirmed or discarded.
 */
export function updateMessageCopies(conversationId: string, before: ChatMessage[], after: ChatMessage[]) {
  const [previous, current] = [before.filter(isUnconfirmed), after.filter(isUnconfirmed)]
  const isStillUnconfirmed = ({ unconfirmed: { key } }: UnconfirmedMessage) =>
    current.some(({ unconfirmed }) => unconfirmed.key === key)
  for (const question of previous) if (!isStillUnconfirmed(question)) removeMessageCopy(conversationId, question)
  for (const question of current) {
    const known = previous.find(({ id }) => id === question.id)
    if (known !== question && !(known && wasSentOrDiscardedInOtherTab(conversationId, known)))
      storeMessageCopy(conversationId, question)
  }
}

function parseStoredMessage(key: string, stored: string): UnconfirmedMessage[] {
  const { text, sociedad, hadFiles, knownIds, replacedId, twinIds, ...origin } = asRecord(parseJson(stored))
  if (typeof text !== 'string') return []
  const company = asText(sociedad) || undefined
  const unconfirmed = {
    key,
    options: { sociedad: company, ...sectionChatContext(origin) },
    filesLost: hadFiles === true,
    knownIds: asList(knownIds) as RecordId[],
    replacedId: replacedId as RecordId | undefined,
    twinIds: asList(twinIds) as RecordId[],
  }
  const at = asNumber(Number.parseInt(key, 10)) ?? 0
  return [{ id: nextMessageId(), role: 'user', at, text, sociedad: company, unconfirmed }]
}

/**
 * Returns the messages that were stored before a reload or by another tab, oldest first. Skips copies that cannot be
 * read.
 */
export function loadMessageCopies(conversationId: string): UnconfirmedMessage[] {
  const start = messageCopyIdPrefix(conversationId)
  const stored = draftIdsWithPrefix(start)
    .sort()
    .flatMap((id) => {
      try {
        return parseStoredMessage(id.slice(start.length), loadDraft(id))
      } catch {
        return []
      }
    })
  for (const { unconfirmed } of stored) storedKeys.add(unconfirmed.key)
  return stored
}

export function removeMessageCopies(conversationId: string) {
  for (const question of loadMessageCopies(conversationId)) removeMessageCopy(conversationId, question)
}
