// Loads the server's history into the store. The state can change during each request, so it is read again afterwards.

import { fetchHistoryPage, fetchNewestHistoryPage, fetchPagesBackToQuestion } from '#core/chat/fetchHistory.ts'
import type { HistoryPage } from '#core/chat/historyRecords.ts'
import { resumeChatStream } from '#core/chat/transport.ts'
import { saveDraft } from '#core/drafts.ts'
import {
  conversationRemovalSignal,
  getConversation,
  patchConversation,
  removeConversations,
  waitUntilAnswered,
} from './conversationStore.ts'
import { findUnansweredStep } from './findUnansweredStep.ts'
import { abortCurrentAnswer, readChatStream, trackNewTurns, waitForStopConfirmation } from './follow.ts'
import { checkTail, historyToMessages, isShownAboveComposer, reuseMessageIds, willServerContinue } from './history.ts'
import { isUnconfirmed, isUserMessage, newAnswer } from './messageParts.ts'
import type { ChatMessage } from './messageTypes.ts'
import { discardQueue, resumeQueueAfterAnswer } from './sendQueue.ts'
import {
  loadMessageCopies,
  removeMessageCopies,
  removeMessageCopy,
  wasSentOrDiscardedInOtherTab,
} from './unconfirmedStorage.ts'
import { fetchPagesBackToUnsent, insertUnsentTurns } from './unsent.ts'

const resumeChecks = new Set<string>()

/**
 * Returns the conversation's unsent messages. Reads the browser's storage only on the first load, since newer messages
 * there belong to other tabs.
 */
function unsentMessagesOf(id: string) {
  const { messages } = getConversation(id)
  if (!messages.length) return loadMessageCopies(id)
  return messages.filter(isUnconfirmed).filter((question) => !wasSentOrDiscardedInOtherTab(id, question))
}

/**
 * Fetches the newest page. Also fetches older pages until the running turn is complete, and until it is clear whether
 * the unsent messages have arrived. Returns undefined if the conversation was removed or a new turn began during the
 * requests.
 */
async function fetchPageToShow(id: string): Promise<HistoryPage | undefined> {
  const lifetime = conversationRemovalSignal(id)
  const turnBegan = trackNewTurns(id)
  try {
    const newest = await fetchNewestHistoryPage(id, lifetime)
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
  const messages = insertUnsentTurns(reuseMessageIds(recorded, shown), unsent, running)
  const missing = messages.filter(isUnconfirmed).map(({ unconfirmed }) => unconfirmed.key)
  for (const question of unsent) if (!missing.includes(question.unconfirmed.key)) removeMessageCopy(id, question)
  patchConversation(id, { loaded: true, streaming: running.length > 0, messages, cursor, more, ocultos })
}

async function followRunningTurn(id: string, page: HistoryPage) {
  const lifetime = conversationRemovalSignal(id)
  const recorded = historyToMessages(page.messages)
  // Omit everything after the question, since the stream repeats the whole answer.
  const upToQuestion = recorded.slice(0, recorded.findLastIndex(isUserMessage) + 1)
  const answer = newAnswer({ streaming: true })
  showHistoryPage(id, page, upToQuestion.slice(0, -1), [...upToQuestion.slice(-1), answer])

  const { eventCount, finished, failure } = await readChatStream(id, answer.id, (signal) =>
    resumeChatStream(id, signal),
  )
  const { messages, streaming } = getConversation(id)
  if (lifetime.aborted || streaming || !(finished || failure)) return
  if (eventCount && messages.at(-1)?.role !== 'user') return
  const ended = await fetchPageToShow(id)
  if (ended) showHistoryPage(id, ended, historyToMessages(ended.messages))
}

async function showPageOrFollowRun(id: string, page: HistoryPage) {
  if (page.en_curso) await followRunningTurn(id, page)
  else {
    const recorded = historyToMessages(page.messages)
    // Some messages may be hidden from this user, and one of them may answer the last question. Do not offer to ask
    // again, because a new answer would replace the hidden one for everybody.
    const mayHaveHiddenAnswer = page.ocultos && !page.retomando
    showHistoryPage(id, page, mayHaveHiddenAnswer ? recorded : checkTail(recorded, page.retomando))
  }
  const { messages, streaming } = getConversation(id)
  // If the user has answered the agent on another device, the queue no longer has to wait for an answer.
  if (!streaming && !findUnansweredStep(messages, isShownAboveComposer)) resumeQueueAfterAnswer(id)
}

/**
 * Loads the newest messages, unless they are already loaded. If an answer is being written, receives it to its end.
 * Rejects if the history cannot be loaded.
 */
export async function loadConversation(id: string) {
  if (getConversation(id).loaded) return
  const page = await fetchPageToShow(id)
  if (page && !getConversation(id).loaded) await showPageOrFollowRun(id, page)
}

const newestQuestionId = (messages: ChatMessage[]) =>
  messages.filter(isUserMessage).findLast(({ dbId }) => dbId !== undefined)?.dbId

/**
 * Receives the answer of a run that was started elsewhere, such as in another tab. If the run has ended, shows its
 * result. Never rejects.
 */
export async function resumeIfRunning(id: string) {
  const { loaded, streaming } = getConversation(id)
  if (!loaded || streaming || resumeChecks.has(id)) return
  resumeChecks.add(id)
  try {
    await waitForStopConfirmation(id)
    const page = await fetchPageToShow(id)
    const current = getConversation(id)
    if (!page || current.streaming) return
    // If there are no new messages, keep the older pages that the user has loaded.
    const hasNewMessages = newestQuestionId(historyToMessages(page.messages)) !== newestQuestionId(current.messages)
    const wasContinued = willServerContinue(current.messages) && !page.retomando
    if (page.en_curso || hasNewMessages || wasContinued) await showPageOrFollowRun(id, page)
  } catch {
    // Ignore the error: the chat screen calls this function again as long as the server lists the run.
  } finally {
    resumeChecks.delete(id)
  }
}

/** Loads the newest page again. The messages on screen stay there during the request, and also if the request fails. */
export async function refreshConversation(id: string) {
  const { loaded, streaming } = getConversation(id)
  if (streaming) return
  if (!loaded) return loadConversation(id)
  try {
    const page = await fetchPageToShow(id)
    if (page) await showPageOrFollowRun(id, page)
  } catch {
    // Ignore the error and keep the transcript as it is.
  }
}

/** Waits until a running answer has ended, and then shows new messages of the server. Never rejects. */
export async function refreshConversationWhenIdle(id: string) {
  const lifetime = conversationRemovalSignal(id)
  await waitUntilAnswered(id)
  if (lifetime.aborted) return
  const turnBegan = trackNewTurns(id)
  await refreshConversation(id).catch(() => {
    // Ignore the error: `refreshConversation` rejects only if nothing has been loaded yet, and then the screen shows
    // its own error.
  })
  if (turnBegan() || getConversation(id).streaming) await refreshConversationWhenIdle(id)
}

/** Loads the page before the oldest message on screen. Never rejects. After a failure, the next scroll tries again. */
export async function loadOlderMessages(id: string) {
  const { more, loadingOlder, cursor } = getConversation(id)
  if (!more || loadingOlder) return
  const lifetime = conversationRemovalSignal(id)
  patchConversation(id, { loadingOlder: true })
  const page = await fetchHistoryPage(id, cursor, lifetime).catch(() => undefined)
  if (lifetime.aborted) return

  const current = getConversation(id)
  // If the conversation was refreshed during the request, discard the page: there could be a gap between the page and
  // the messages on screen.
  if (!page || current.cursor !== cursor) return patchConversation(id, { loadingOlder: false })
  const messages = [...historyToMessages(page.messages), ...current.messages]
  patchConversation(id, { loadingOlder: false, messages, cursor: page.cursor, more: page.more, ocultos: page.ocultos })
}

/** Removes a deleted conversation from the store, together with its draft, its queue and its unsent messages. */
export function forgetConversation(id: string) {
  void abortCurrentAnswer(id)
  removeMessageCopies(id)
  discardQueue(id)
  saveDraft(id, '')
  removeConversations((known) => known === id)
}
