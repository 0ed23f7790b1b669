import { localStore } from '#base/storage.ts'
import { asRecord, asText } from '#base/values.ts'
import { NEW_DRAFT_KEY } from './session.ts'

/** The draft id of a new chat. Other drafts have their conversation's id, or "seccion:" and a section's id. */
export const NEW_CHAT = 'chat-nuevo'

const PREFIX = 'brivok.draft.'
const OTHER_COMPANY_PREFIX = 'brivok.drafts-of.'
/** The company to which the drafts under `PREFIX` belong. Stored since the first company switch. */
const COMPANY_KEY = 'brivok.drafts-company'
/** The accounting firm's clients, as of the last switch in this browser. Deleted with the drafts of their user. */
export const CLIENTS_KEY = 'brivok.clients'

const draftKey = (draftId?: string) => (!draftId || draftId === NEW_CHAT ? NEW_DRAFT_KEY : PREFIX + draftId)
const keysWithPrefix = (prefix: string) => localStore.keys().filter((key) => key.startsWith(prefix))

export const loadDraft = (draftId?: string) => localStore.get(draftKey(draftId)) ?? ''

export function saveDraft(draftId: string | undefined, text: string) {
  if (text) localStore.set(draftKey(draftId), text)
  else localStore.remove(draftKey(draftId))
}

export const draftIdsWithPrefix = (start: string) =>
  keysWithPrefix(PREFIX + start).map((key) => key.slice(PREFIX.length))

const storeForCompany = (company: string, drafts: object) =>
  localStore.setJson(OTHER_COMPANY_PREFIX + company, {
    ...asRecord(localStore.getJson(OTHER_COMPANY_PREFIX + company)),
    ...drafts,
  })

/**
 * Saves a draft for a company that may no longer be chosen, if a tab notices the switch late. Without a text, deletes
 * it.
 */
export const saveDraftOfCompany = (company: string, draftId: string, text?: string) =>
  storeForCompany(company, { [draftKey(draftId)]: text })

/** Adds a text at the beginning of a draft of a company that is no longer chosen. */
export function prependToDraftOfCompany(company: string, draftId: string, text: string) {
  if (!text) return
  const existing = asText(asRecord(localStore.getJson(OTHER_COMPANY_PREFIX + company))[draftKey(draftId)])
  saveDraftOfCompany(company, draftId, [text, existing].filter(Boolean).join('\n\n'))
}

/**
 * What the browser stores for each company: drafts, and the filters, tab, conversation and page state of sections. Two
 * companies of an accounting firm may have a section with the same id, and another user sees other figures in it.
 */
const COMPANY_PREFIXES = [PREFIX, 'brivok.filtros.', 'brivok.pestana.', 'brivok.seccion.chat', 'brivok:vista:state:']

export function discardDrafts() {
  for (const key of [...COMPANY_PREFIXES, OTHER_COMPANY_PREFIX, COMPANY_KEY, CLIENTS_KEY].flatMap(keysWithPrefix))
    localStore.remove(key)
}

/**
 * Moves the drafts and section settings of the previous company to a storage key of their own, and restores those of
 * the new one. Every tab calls this after a company switch. Because they share the storage, only the first call swaps
 * anything.
 */
export function swapDrafts(previousCompany: string, newCompany: string) {
  const from = localStore.get(COMPANY_KEY) ?? previousCompany
  // Another tab has already swapped. If the storage was full, this tab still has drafts of the previous company in
  // memory.
  if (from === newCompany) return COMPANY_PREFIXES.forEach(localStore.removeFromMemory)
  const current = COMPANY_PREFIXES.flatMap(keysWithPrefix).map((key) => [key, localStore.get(key)] as const)
  for (const [key] of current) localStore.remove(key)
  const storedBefore = asRecord(localStore.getJson(OTHER_COMPANY_PREFIX + newCompany))
  localStore.remove(OTHER_COMPANY_PREFIX + newCompany)
  // Store this before the drafts, which may fill the storage. Without it, the next tab would swap everything back.
  localStore.set(COMPANY_KEY, newCompany)

  if (current.length) storeForCompany(from, Object.fromEntries(current))
  for (const [key, text] of Object.entries(storedBefore)) localStore.set(key, asText(text))
}
