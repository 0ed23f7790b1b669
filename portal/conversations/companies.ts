// For which company a message goes. One that was picked beside a message stays with its conversation, whichever composer
// shows that; all else, asked anew too, is about the top bar's.
import { createStore, useStore } from '#base/store.ts'
import { NEW_CHAT } from '#core/drafts.ts'
import { chosenCompany } from '#core/session.ts'
import { getConversation } from './conversationStore.ts'
import { findOpenStep } from './findOpenStep.ts'
import { isQuestion } from './history.ts'
import { isUserMessage } from './messageParts.ts'
import type { UserMessage } from './messageTypes.ts'

/** By the conversation's queue. */
const picked = createStore<ReadonlyMap<string, string>>(new Map())

/** Empty for the top bar's. */
export const pickedCompany = (queueId = NEW_CHAT) => picked.get().get(queueId) ?? ''
export const usePickedCompany = (queueId: string) => useStore(picked, () => pickedCompany(queueId))

export const pickCompany = (queueId: string, company: string) =>
  picked.update((all) => new Map(all).set(queueId, company))

/** By the draft: that of a message that came back unsent, as long as it stands there. Empty for the top bar's. */
const returned = createStore<ReadonlyMap<string, string | undefined>>(new Map())
export const useReturnedCompany = (draftId = NEW_CHAT) => useStore(returned, (all) => all.get(draftId))
export const setReturnedCompany = (draftId = NEW_CHAT, company?: string) =>
  returned.update((all) => new Map(all).set(draftId, company))

export function clearPickedCompanies() {
  picked.set(new Map())
  returned.set(new Map())
}

const selectedCompany = (queueId?: string) => pickedCompany(queueId) || chosenCompany()?.id

/** What the user last asked about. Nobody knows that after a reload. */
export const companyOfLastQuestion = (id: string, question = getConversation(id).messages.findLast(isUserMessage)) =>
  question?.sociedad ?? selectedCompany(id)

/** For what no composer sends. An answer to the agent is about the company of its question, also when it `replaced` one. */
export function companyOf(id: string, replaced?: UserMessage) {
  const { messages } = getConversation(id)
  const before = replaced ? messages.slice(0, messages.indexOf(replaced)) : messages
  return findOpenStep(before, isQuestion) ? companyOfLastQuestion(id, replaced) : selectedCompany(id)
}
