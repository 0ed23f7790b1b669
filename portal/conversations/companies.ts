// Determines which company a message is about: the one picked in the composer, or else the one chosen in the top bar. A
// picked company belongs to the conversation, so the chat and a section's assistant share it. If the user asks for
// another answer to a question, that answer is usually about the company picked or chosen now, not the earlier one.
import { createStore, useStore } from '#base/store.ts'
import { NEW_CHAT } from '#core/drafts.ts'
import { getChosenCompany } from '#core/session.ts'
import { getConversation } from './conversationStore.ts'
import { findUnansweredStep } from './findUnansweredStep.ts'
import { isQuestionToUser } from './history.ts'
import { isUserMessage } from './messageParts.ts'
import type { UserMessage } from './messageTypes.ts'

/**
 * The company picked for each conversation. The keys are the ids of the send queues, since a new chat has no
 * conversation id.
 */
const pickedCompanies = createStore<ReadonlyMap<string, string>>(new Map())

/** Returns the picked company, or an empty text if the message is about the one chosen in the top bar. */
export const getPickedCompany = (queueId = NEW_CHAT) => pickedCompanies.get().get(queueId) ?? ''
export const usePickedCompany = (queueId: string) => useStore(pickedCompanies, () => getPickedCompany(queueId))

export const pickCompany = (queueId: string, company: string) =>
  pickedCompanies.update((all) => new Map(all).set(queueId, company))

/**
 * The company of each unsent message that was returned to a composer. The keys are the draft ids of the composers. An
 * empty text means the company chosen in the top bar.
 */
const companiesOfReturnedMessages = createStore<ReadonlyMap<string, string | undefined>>(new Map())
export const useCompanyOfReturnedMessage = (draftId = NEW_CHAT) =>
  useStore(companiesOfReturnedMessages, (all) => all.get(draftId))
export const setCompanyOfReturnedMessage = (draftId = NEW_CHAT, company?: string) =>
  companiesOfReturnedMessages.update((all) => new Map(all).set(draftId, company))

export function clearPickedCompanies() {
  pickedCompanies.set(new Map())
  companiesOfReturnedMessages.set(new Map())
}

const companyOfNextMessage = (queueId?: string) => getPickedCompany(queueId) || getChosenCompany()?.id

/**
 * Returns the company that `question` was about (by default, the last question). If that company is unknown, for
 * example after a reload, returns the company of the next message.
 */
export const companyOfLastQuestion = (id: string, question = getConversation(id).messages.findLast(isUserMessage)) =>
  question?.sociedad ?? companyOfNextMessage(id)

/**
 * Returns the company for a message that was not typed in a composer, such as a clicked option. An answer to the
 * agent's question gets the company of the user's last message, or of the message that the answer replaces.
 */
export function companyOfUntypedMessage(id: string, replaced?: UserMessage) {
  const { messages } = getConversation(id)
  const before = replaced ? messages.slice(0, messages.indexOf(replaced)) : messages
  return findUnansweredStep(before, isQuestionToUser) ? companyOfLastQuestion(id, replaced) : companyOfNextMessage(id)
}
