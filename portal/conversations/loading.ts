// Loads the server's history into the store. Requests can overtake each other, so the state is read again after every
// wait.

import { fetchHistoryPage, fetchNewestPage, fetchPagesBackToQuestion } from '#core/chat/fetchHistory.ts'
import type { HistoryPage } from '#core/chat/historyRecords.ts'
import { resumeChatStream } from '#core/chat/transport.ts'
import { saveDraft } from '#core/drafts.ts'
import {
  getConversation,
  patchConversation,
  removalSignal,
  removeConversations,
  waitUntilAnswered,
} from './conversationStore.ts'
import { findOpenStep } from './findOpenStep.ts'
import { detectNewTurn, readChatStream, stopFollowing, wasStopConfirmed } from './follow.ts'
import { checkTail, historyToMessages, isAwaitingServer, isOpenUntilNextMessage, keepMessageIds } from './history.ts'
import { isUnconfirmed, isUserMessage, newAnswer } from './messageParts.ts'
import type { ChatMessage } from './messageTypes.ts'
import { discardQueue, resumeAnswered } from './sendQueue.ts'
import { loadUnconfirmed, removeAllUnconfirmed, removeUnconfirmed, wasSettledInOtherTab } from './unconfirmedStorage.ts'
import { fetchPagesBackToUnsent, withUnsentTurns } from './unsent.ts'

const resumeChecks = new Set<string>()

/**
 * Returns the conversation's unsent messages. Copies in the browser's storage are used only for the first load: those
 * added later belong to another tab, which shows them itself.
 */
function unsentMessagesOf(id: string) {
  const { messages } = getConversation(id)
  if (!messages.length) return loadUnconfirmed(id)
  return messages.filter(isUnconfirmed).filter((question) => !wasSettledInOtherTab(id, question))
}

/**
 * Fetches the newest page, and older ones until they contain the question of a running answer and show whether the
 * unsent messages have arrived. Returns undefined if the conversation was removed from the store while loading, or if a
 * turn began that the page cannot contain.
 */
async function fetchCurrentPage(id: string): Promise<HistoryPage | undefined> {
  const lifetime = removalSignal(id)
  const turnBegan = detectNewTurn(id)
  try {
    const newest = await fetchNewestPage(id, lifetime)
    const lastTurn = newest.en_curso ? await fetchPagesBackToQuestion(id, newest, lifetime) : newest
    const page = await fetchPagesBackToUnsent(id, lastTurn, unsentMessagesOf(id), lifetime)
    return lifetime.aborted || turnBegan() ? undefined : page
  } catch (error) {
    if (lifetime.aborted) return undefined
    throw error
  }
}

/** Shows the loaded messages. `running` is the turn in progress, if there is one. */
function showHistoryPage(id: string, page: HistoryPage, recorded: ChatMessage[], running: ChatMessage[] = []) {
  const shown = getConversation(id).messages
  const unsent = unsentMessagesOf(id)
  const { cursor, more, ocultos } = page
  const messages = withUnsentTurns(keepMessageIds(recorded, shown), unsent, running)
  const missing = messages.filter(isUnconfirmed).map(({ unconfirmed }) => unconfirmed.key)
  for (const question of unsent) if (!missing.includes(question.unconfirmed.key)) removeUnconfirmed(id, question)
  patchConversation(id, { loaded: true, streaming: running.length > 0, messages, cursor, more, ocultos })
}

async function followRunningTurn(id: string, page: HistoryPage) {
  const lifetime = removalSignal(id)
  const recorded = historyToMessages(page.messages)
  // Omit what follows the question, since the stream repeats the whole turn.
  const upToQuestion = recorded.slice(0, recorded.findLastIndex(isUserMessage) + 1)
  const answer = newAnswer({ streaming: true })
  showHistoryPage(id, page, upToQuestion.slice(0, -1), [...upToQuestion.slice(-1), answer])

  const { eventCount, finished, failure } = await readChatStream(id, answer.id, (signal) =>
    resumeChatStream(id, signal),
  )
  const { messages, streaming } = getConversation(id)
  if (lifetime.aborted || streaming || !(finished || failure)) return
  if (eventCount && messages.at(-1)?.role !== 'user') return
  const ended = await fetchCurrentPage(id)
  if (ended) showHistoryPage(id, ended, historyToMessages(ended.messages))
}

async function showPageOrFollowRun(id: string, page: HistoryPage) {
  if (page.en_curso) await followRunningTurn(id, page)
  else {
    const recorded = historyToMessages(page.messages)
    // If the server withholds messages, the last question may have an answer that this user must not see. Do not offer
    // to ask again, because the new answer would replace that one for everybody.
    const mayHaveHiddenAnswer = page.ocultos && !page.retomando
    showHistoryPage(id, page, mayHaveHiddenAnswer ? recorded : checkTail(recorded, page.retomando))
  }
  const { messages, streaming } = getConversation(id)
  // The user may have answered the agent on another device.
  if (!streaming && !findOpenStep(messages, isOpenUntilNextMessage)) resumeAnswered(id)
}

/** Loads the newest page once, and follows a running turn to its end. Rejects if the history cannot be loaded. */
export async function loadConversation(id: string) {
  if (getConversation(id).loaded) return
  const page = await fetchCurrentPage(id)
  if (page && !getConversation(id).loaded) await showPageOrFollowRun(id, page)
}

const newestQuestionId = (messages: ChatMessage[]) =>
  messages.filter(isUserMessage).findLast(({ dbId }) => dbId !== undefined)?.dbId

/**
 * Follows a run that was started elsewhere, such as in another tab, or shows its result if it has ended. Never rejects.
 */
export async function resumeIfRunning(id: string) {
  const { loaded, streaming } = getConversation(id)
  if (!loaded || streaming || resumeChecks.has(id)) return
  resumeChecks.add(id)
  try {
    await wasStopConfirmed(id)
    const page = await fetchCurrentPage(id)
    const current = getConversation(id)
    if (!page || current.streaming) return
    // Without new messages, keep the older pages that the user has loaded.
    const hasNewMessages = newestQuestionId(historyToMessages(page.messages)) !== newestQuestionId(current.messages)
    const wasContinued = isAwaitingServer(current.messages) && !page.retomando
    if (page.en_curso || hasNewMessages || wasContinued) await showPageOrFollowRun(id, page)
  } catch {
    // Ignore the error: the chat screen calls this function again as long as the server lists the run.
  } finally {
    resumeChecks.delete(id)
  }
}

/** Loads the newest page again. The messages on screen stay until it has loaded, and also if that fails. */
export async function refreshConversation(id: string) {
  const { loaded, streaming } = getConversation(id)
  if (streaming) return
  if (!loaded) return loadConversation(id)
  try {
    const page = await fetchCurrentPage(id)
    if (page) await showPageOrFollowRun(id, page)
  } catch {
    // Ignore the error and keep the transcript as it is.
  }
}

/** Shows what the server has added to the transcript. Waits for the end of a running answer. Never rejects. */
export async function refreshAfterAnswer(id: string) {
  const lifetime = removalSignal(id)
  await waitUntilAnswered(id)
  if (lifetime.aborted) return
  const turnBegan = detectNewTurn(id)
  await refreshConversation(id).catch(() => {
    // Ignore the error: `refreshConversation` rejects only if nothing has been loaded yet, and then the screen shows
    // its own error.
  })
  if (turnBegan() || getConversation(id).streaming) await refreshAfterAnswer(id)
}

/** Loads the page before the oldest message on screen. Never rejects. After a failure, the next scroll tries again. */
export async function loadOlderMessages(id: string) {
  const { more, loadingOlder, cursor } = getConversation(id)
  if (!more || loadingOlder) return
  const lifetime = removalSignal(id)
  patchConversation(id, { loadingOlder: true })
  const page = await fetchHistoryPage(id, cursor, lifetime).catch(() => undefined)
  if (lifetime.aborted) return

  const current = getConversation(id)
  // After a refresh, the page no longer directly precedes the messages on screen.
  if (!page || current.cursor !== cursor) return patchConversation(id, { loadingOlder: false })
  const messages = [...historyToMessages(page.messages), ...current.messages]
  patchConversation(id, { loadingOlder: false, messages, cursor: page.cursor, more: page.more, ocultos: page.ocultos })
}

/** Removes everything that this page keeps of a deleted conversation. */
export function forgetConversation(id: string) {
  void stopFollowing(id)
  removeAllUnconfirmed(id)
  discardQueue(id)
  saveDraft(id, '')
  removeConversations((known) => known === id)
}
