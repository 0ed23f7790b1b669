// Until the server has confirmed a message, only this page has it. A copy in the browser's storage preserves the
// message when the page closes. The copies are stored like drafts, so they are deleted with their user and kept for
// their company.
import { asList, asNumber, asRecord, asText, parseJson } from '#base/values.ts'
import type { RecordId } from '#core/chat/historyRecords.ts'
import { sectionChatContext } from '#core/chat/sectionContext.ts'
import { draftIdsWithPrefix, loadDraft, saveDraft } from '#core/drafts.ts'
import { isUnconfirmed, nextMessageId } from './messageParts.ts'
import type { ChatMessage, UnconfirmedMessage } from './messageTypes.ts'

/** How many ids are stored: enough to find the message's position, even if edits have replaced the last ones since. */
const MAX_STORED_IDS = 20

let keyCount = 0

/**
 * Returns a key that sorts in the order of writing. Each message is stored under its own key, so that two tabs never
 * overwrite each other's copies.
 */
export const createStorageKey = () =>
  `${Date.now()}-${String(++keyCount).padStart(6, '0')}-${Math.random().toString(36).slice(2)}`

/**
 * The keys of the copies that this page has found in the storage. The storage may have rejected others because it was
 * full.
 */
const storedKeys = new Set<string>()

const draftIdPrefix = (conversationId: string) => `sin-confirmar:${conversationId}:`
const draftIdOf = (conversationId: string, { unconfirmed }: UnconfirmedMessage) =>
  draftIdPrefix(conversationId) + unconfirmed.key

/** Whether another tab that shows the message has sent or discarded it. */
export const wasSettledInOtherTab = (conversationId: string, question: UnconfirmedMessage) =>
  storedKeys.has(question.unconfirmed.key) && !loadDraft(draftIdOf(conversationId, question))

export const removeUnconfirmed = (conversationId: string, question: UnconfirmedMessage) =>
  saveDraft(draftIdOf(conversationId, question), '')

function storeMessage(conversationId: string, question: UnconfirmedMessage) {
  const { options, filesLost, knownIds, replacedId, twinIds, key } = question.unconfirmed
  const { files, sociedad, seccion, contexto } = options
  const hadFiles = Boolean(filesLost || files?.length)
  const ids = { knownIds: knownIds.slice(-MAX_STORED_IDS), replacedId, twinIds }
  const id = draftIdOf(conversationId, question)
  saveDraft(id, JSON.stringify({ text: question.text, sociedad, seccion, contexto, hadFiles, ...ids }))
  if (loadDraft(id)) storedKeys.add(key)
}

/**
 * Updates the copies when the transcript changes from `before` to `after`: stores one for each message that is now
 * unconfirmed, and removes those of messages that no longer are.
 */
export function storeUnconfirmed(conversationId: string, before: ChatMessage[], after: ChatMessage[]) {
  const [previous, current] = [before.filter(isUnconfirmed), after.filter(isUnconfirmed)]
  const isStillUnconfirmed = ({ unconfirmed: { key } }: UnconfirmedMessage) =>
    current.some(({ unconfirmed }) => unconfirmed.key === key)
  for (const question of previous) if (!isStillUnconfirmed(question)) removeUnconfirmed(conversationId, question)
  for (const question of current) {
    const known = previous.find(({ id }) => id === question.id)
    if (known !== question && !(known && wasSettledInOtherTab(conversationId, known)))
      storeMessage(conversationId, question)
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
 * Returns the messages that an earlier page or another tab has stored, oldest first. Skips copies that cannot be read.
 */
export function loadUnconfirmed(conversationId: string): UnconfirmedMessage[] {
  const start = draftIdPrefix(conversationId)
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

export function removeAllUnconfirmed(conversationId: string) {
  for (const question of loadUnconfirmed(conversationId)) removeUnconfirmed(conversationId, question)
}
