// Which company a message is about: the one picked in the composer, or else the one chosen in the top bar. A picked
// company belongs to the conversation, so the chat and a section's assistant share it. If a question is sent again, it
// is about the company that is picked or chosen at that moment.
import { createStore, useStore } from '#base/store.ts'
import { NEW_CHAT } from '#core/drafts.ts'
import { getChosenCompany } from '#core/session.ts'
import { getConversation } from './conversationStore.ts'
import { findOpenStep } from './findOpenStep.ts'
import { isQuestionToUser } from './history.ts'
import { isUserMessage } from './messageParts.ts'
import type { UserMessage } from './messageTypes.ts'

/** The picked companies by the id of the conversation's queue. */
const picked = createStore<ReadonlyMap<string, string>>(new Map())

/** Returns the picked company, or an empty text if the message is about the one chosen in the top bar. */
export const getPickedCompany = (queueId = NEW_CHAT) => picked.get().get(queueId) ?? ''
export const usePickedCompany = (queueId: string) => useStore(picked, () => getPickedCompany(queueId))

export const pickCompany = (queueId: string, company: string) =>
  picked.update((all) => new Map(all).set(queueId, company))

/**
 * The companies of the unsent messages that were returned to a composer, by its draft id. An empty text stands for the
 * company chosen in the top bar.
 */
const returned = createStore<ReadonlyMap<string, string | undefined>>(new Map())
export const useCompanyOfReturnedMessage = (draftId = NEW_CHAT) => useStore(returned, (all) => all.get(draftId))
export const setCompanyOfReturnedMessage = (draftId = NEW_CHAT, company?: string) =>
  returned.update((all) => new Map(all).set(draftId, company))

export function clearPickedCompanies() {
  picked.set(new Map())
  returned.set(new Map())
}

const pickedOrChosenCompany = (queueId?: string) => getPickedCompany(queueId) || getChosenCompany()?.id

/** Returns the company of the last question, or the current one if that is unknown, as after a reload. */
export const companyOfLastQuestion = (id: string, question = getConversation(id).messages.findLast(isUserMessage)) =>
  question?.sociedad ?? pickedOrChosenCompany(id)

/**
 * Returns the company for a message that was not written in a composer, such as a click on an option. If the agent has
 * asked a question, that is the company of the user's last message, or of the message that is `replaced`.
 */
export function defaultMessageCompany(id: string, replaced?: UserMessage) {
  const { messages } = getConversation(id)
  const before = replaced ? messages.slice(0, messages.indexOf(replaced)) : messages
  return findOpenStep(before, isQuestionToUser) ? companyOfLastQuestion(id, replaced) : pickedOrChosenCompany(id)
}
