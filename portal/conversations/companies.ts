// Which company a message is about. A company picked in a composer belongs to the conversation, in whichever composer
// that is shown. Everything else, also a question that is sent again, is about the company chosen in the top bar.
import { createStore, useStore } from '#base/store.ts'
import { NEW_CHAT } from '#core/drafts.ts'
import { chosenCompany } from '#core/session.ts'
import { getConversation } from './conversationStore.ts'
import { findOpenStep } from './findOpenStep.ts'
import { isQuestionToUser } from './history.ts'
import { isUserMessage } from './messageParts.ts'
import type { UserMessage } from './messageTypes.ts'

/** The picked companies by the id of the conversation's queue. */
const picked = createStore<ReadonlyMap<string, string>>(new Map())

/** Returns the picked company, or an empty text if the message is about the one chosen in the top bar. */
export const pickedCompany = (queueId = NEW_CHAT) => picked.get().get(queueId) ?? ''
export const usePickedCompany = (queueId: string) => useStore(picked, () => pickedCompany(queueId))

export const pickCompany = (queueId: string, company: string) =>
  picked.update((all) => new Map(all).set(queueId, company))

/**
 * The companies of returned messages by draft id, for as long as the message is in the composer. Empty for the company
 * chosen in the top bar.
 */
const returned = createStore<ReadonlyMap<string, string | undefined>>(new Map())
export const useReturnedCompany = (draftId = NEW_CHAT) => useStore(returned, (all) => all.get(draftId))
export const setReturnedCompany = (draftId = NEW_CHAT, company?: string) =>
  returned.update((all) => new Map(all).set(draftId, company))

export function clearPickedCompanies() {
  picked.set(new Map())
  returned.set(new Map())
}

const currentCompany = (queueId?: string) => pickedCompany(queueId) || chosenCompany()?.id

/** Returns the company of the last question. It is unknown after a reload; then the selected company is returned. */
export const companyOfLastQuestion = (id: string, question = getConversation(id).messages.findLast(isUserMessage)) =>
  question?.sociedad ?? currentCompany(id)

/**
 * Returns the company for a message that comes from no composer. An answer to the agent's question is about the same
 * company as the conversation's last message, or as the answer that it has `replaced`.
 */
export function defaultMessageCompany(id: string, replaced?: UserMessage) {
  const { messages } = getConversation(id)
  const before = replaced ? messages.slice(0, messages.indexOf(replaced)) : messages
  return findOpenStep(before, isQuestionToUser) ? companyOfLastQuestion(id, replaced) : currentCompany(id)
}
