import { asRecord, asText, parseJson } from '#base/values.ts'
import { AuthRequired, ChatHttpError } from '../api/errors.ts'
import { apiUrl, path } from '../api/path.ts'
import { GATEWAY_STATUSES, screenHeaders, UPDATING_MESSAGE } from '../api/request.ts'
import { abortableDelay } from '../api/timing.ts'
import { type ChatSendOptions, chatRequestBody } from './chatRequest.ts'
import { findSentRecord, type RecordId } from './historyRecords.ts'
import { reachQuestion } from './readHistory.ts'
import { type ChatStreamEvent, readEventStream } from './streamEvents.ts'

const MAX_WAITS = 8

type Send = ChatSendOptions & {
  signal: AbortSignal
  /** The ids of the user messages that the conversation had before this one. */
  knownIds?: RecordId[]
  /** Hears that the server may hold the message, so that a later 401 is no proof of a refusal. */
  onDoubt?: () => void
}

export const isRunActive = (status: string | undefined) => status === 'queued' || status === 'running'

/** The events of the run in progress, from its start; none when nothing runs. */
export async function* resumeChatStream(conversationId: string, signal: AbortSignal): AsyncGenerator<ChatStreamEvent> {
  const response = await fetch(apiUrl(path`/conversations/${conversationId}/stream`), { signal })
  if (response.status === 401) throw new AuthRequired()
  if (response.status === 204 || !response.body) return
  if (!response.ok) throw new Error(`HTTP ${response.status}`)
  yield* readEventStream(response.body)
}

function postMessage(conversationId: string, text: string, send: Send): Promise<Response> {
  const { body, headers } = chatRequestBody(text, send)
  return fetch(apiUrl(path`/conversations/${conversationId}/chat`), {
    method: 'POST',
    body,
    headers: { ...screenHeaders(), ...headers },
    signal: send.signal,
  })
}

async function answerBody(response: Response): Promise<ReadableStream<Uint8Array>> {
  if (response.status === 401) throw new AuthRequired()
  if (response.ok && response.body) return response.body
  const refusal = asRecord(parseJson(await response.text().catch(() => '')))
  throw new ChatHttpError(response.status, asText(refusal.error) || `HTTP ${response.status}`, refusal)
}

async function checkDelivery(conversationId: string, text: string, { signal, knownIds = [] }: Send) {
  try {
    const response = await fetch(apiUrl(path`/conversations/${conversationId}`), { signal })
    if (response.status === 401) throw new AuthRequired()
    if (!response.ok) return 'unknown'
    const page = await reachQuestion(conversationId, await response.json(), signal)
    if (findSentRecord(page.messages, text, knownIds)) return 'recorded'
    // The run may be this very message, about to be written down.
    return page.en_curso ? 'unknown' : 'absent'
  } catch (error) {
    signal.throwIfAborted()
    if (error instanceof AuthRequired) throw error
    return 'unknown'
  }
}

/**
 * Posts a message and yields the events of its answer. After a gateway failure the message is posted again only once
 * the server has said that it does not have it: the agent must never act twice.
 */
export async function* sendChatMessage(
  conversationId: string,
  text: string,
  send: Send,
): AsyncGenerator<ChatStreamEvent> {
  let response = await postMessage(conversationId, text, send)
  for (let waits = 0; GATEWAY_STATUSES.includes(response.status); waits += 1) {
    send.onDoubt?.()
    if (waits === MAX_WAITS) throw new ChatHttpError(response.status, UPDATING_MESSAGE)
    await abortableDelay(Math.min(1500 * (waits + 1), 5000), send.signal)
    const delivery = await checkDelivery(conversationId, text, send)
    if (delivery === 'recorded') return yield* resumeChatStream(conversationId, send.signal)
    if (delivery === 'absent') response = await postMessage(conversationId, text, send)
  }
  yield* readEventStream(await answerBody(response))
}
