// Brings the server's history into the store. Requests overtake each other, so the state is read again after every wait.
import type { HistoryPage } from '#core/chat/historyRecords.ts'
import { readBackToQuestion, readNewestPage, readPage } from '#core/chat/readHistory.ts'
import { resumeChatStream } from '#core/chat/transport.ts'
import { saveDraft } from '#core/drafts.ts'
import {
  conversationSignal,
  getConversation,
  patchConversation,
  removeConversations,
  whenAnswered,
} from './conversationStore.ts'
import { detectNewTurn, readChatStream, stopFollowing, wasStopConfirmed } from './follow.ts'
import { historyToMessages, keepMessageIds, markUnansweredEnd } from './history.ts'
import { isUnconfirmed, isUserMessage, newAnswer } from './messageParts.ts'
import type { ChatMessage } from './messageTypes.ts'
import { discardQueue } from './sendQueue.ts'
import { loadUnconfirmed, removeAllUnconfirmed, removeUnconfirmed, wasSettledElsewhere } from './unconfirmedStorage.ts'
import { readBackToUnsent, withUnsentTurns } from './unsent.ts'

const resumeChecks = new Set<string>()

/** The notes count only for a first reading: later ones are another tab's, which looks after them. */
function unsentOf(id: string) {
  const { messages } = getConversation(id)
  if (!messages.length) return loadUnconfirmed(id)
  return messages.filter(isUnconfirmed).filter((question) => !wasSettledElsewhere(id, question))
}

/** Nothing when the conversation has left the store, or when a turn began that the page cannot know of. */
async function readCurrentPage(id: string): Promise<HistoryPage | undefined> {
  const lifetime = conversationSignal(id)
  const turnBegan = detectNewTurn(id)
  try {
    const newest = await readNewestPage(id, lifetime)
    const lastTurn = newest.en_curso ? await readBackToQuestion(id, newest, lifetime) : newest
    const page = await readBackToUnsent(id, lastTurn, unsentOf(id), lifetime)
    return lifetime.aborted || turnBegan() ? undefined : page
  } catch (error) {
    if (lifetime.aborted) return undefined
    throw error
  }
}

/** `running` is the turn that goes on, if one does. */
function show(id: string, page: HistoryPage, recorded: ChatMessage[], running: ChatMessage[] = []) {
  const shown = getConversation(id).messages
  const unsent = unsentOf(id)
  const { cursor, more, ocultos } = page
  const messages = withUnsentTurns(keepMessageIds(recorded, shown), unsent, running)
  const missing = messages.filter(isUnconfirmed).map(({ unconfirmed }) => unconfirmed.key)
  for (const question of unsent) if (!missing.includes(question.unconfirmed.key)) removeUnconfirmed(id, question)
  patchConversation(id, { loaded: true, streaming: running.length > 0, messages, cursor, more, ocultos })
}

async function followRunningTurn(id: string, page: HistoryPage) {
  const lifetime = conversationSignal(id)
  const recorded = historyToMessages(page.messages)
  // What follows the question is left out: the stream replays the whole turn.
  const asked = recorded.slice(0, recorded.findLastIndex(isUserMessage) + 1)
  const answer = newAnswer({ streaming: true })
  show(id, page, asked.slice(0, -1), [...asked.slice(-1), answer])

  const { eventCount, finished, failure } = await readChatStream(id, answer.id, (signal) =>
    resumeChatStream(id, signal),
  )
  const { messages, streaming } = getConversation(id)
  if (lifetime.aborted || streaming || !(finished || failure)) return
  if (eventCount && messages.at(-1)?.role !== 'user') return
  const ended = await readCurrentPage(id)
  if (ended) show(id, ended, historyToMessages(ended.messages))
}

async function showOrFollow(id: string, page: HistoryPage) {
  if (page.en_curso) return followRunningTurn(id, page)
  show(id, page, markUnansweredEnd(historyToMessages(page.messages), page.retomando))
}

/** Reads the newest page once, and follows a running turn to its end. Rejects when the history cannot be read. */
export async function loadConversation(id: string) {
  if (getConversation(id).loaded) return
  const page = await readCurrentPage(id)
  if (page && !getConversation(id).loaded) await showOrFollow(id, page)
}

const newestId = (messages: ChatMessage[]) =>
  messages.filter(isUserMessage).findLast(({ dbId }) => dbId !== undefined)?.dbId

/** Follows a run that began without this page, or shows what came of it: in another tab, or by itself. Never rejects. */
export async function resumeIfRunning(id: string) {
  const { loaded, streaming } = getConversation(id)
  if (!loaded || streaming || resumeChecks.has(id)) return
  resumeChecks.add(id)
  try {
    await wasStopConfirmed(id)
    const page = await readCurrentPage(id)
    const current = getConversation(id)
    if (!page || current.streaming) return
    // Older pages that the reader has fetched stay, unless there is news.
    const isNews = newestId(historyToMessages(page.messages)) !== newestId(current.messages)
    if (page.en_curso || isNews) await showOrFollow(id, page)
  } catch {
    // The chat screen asks again for as long as the server lists the run.
  } finally {
    resumeChecks.delete(id)
  }
}

/** What is on screen stays until the new page has been read, and also when it cannot be. */
export async function refreshConversation(id: string) {
  const { loaded, streaming } = getConversation(id)
  if (streaming) return
  if (!loaded) return loadConversation(id)
  try {
    const page = await readCurrentPage(id)
    if (page) await showOrFollow(id, page)
  } catch {
    // The transcript is as true as it was before.
  }
}

/** For news that must reach the transcript: an answer on its way only puts the refresh off. Never rejects. */
export async function refreshAfterAnswer(id: string) {
  const lifetime = conversationSignal(id)
  await whenAnswered(id)
  if (lifetime.aborted) return
  const turnBegan = detectNewTurn(id)
  await refreshConversation(id).catch(() => {
    // Only a first load rejects, and the screen tells of that.
  })
  if (turnBegan() || getConversation(id).streaming) await refreshAfterAnswer(id)
}

/** Never rejects: after a failure the reader asks again, by a click or the next scroll to the top. */
export async function loadOlderMessages(id: string) {
  const { more, loadingOlder, cursor } = getConversation(id)
  if (!more || loadingOlder) return
  const lifetime = conversationSignal(id)
  patchConversation(id, { loadingOlder: true, olderFailed: false })
  const page = await readPage(id, cursor, lifetime).catch(() => undefined)
  if (lifetime.aborted) return

  const current = getConversation(id)
  // After a refresh the page no longer borders on what is shown.
  if (!page || current.cursor !== cursor) return patchConversation(id, { loadingOlder: false, olderFailed: !page })
  const messages = [...historyToMessages(page.messages), ...current.messages]
  patchConversation(id, { loadingOlder: false, messages, cursor: page.cursor, more: page.more, ocultos: page.ocultos })
}

/** For a conversation that was deleted. */
export function forgetConversation(id: string) {
  void stopFollowing(id)
  removeAllUnconfirmed(id)
  discardQueue(id)
  saveDraft(id, '')
  removeConversations((known) => known === id)
}
