import { asRecord, asText, parseJson } from '#base/values.ts'
import { ApiError, AuthRequired, ChatHttpError, commonErrorText } from '../api/errors.ts'
import { apiUrl, path } from '../api/path.ts'
import { fetchBeforeSwitch, GATEWAY_STATUSES, localeHeaders } from '../api/request.ts'
import { abortableDelay } from '../api/timing.ts'
import { type ChatSendOptions, chatRequestBody } from './chatRequest.ts'
import { fetchPagesBackToQuestion } from './fetchHistory.ts'
import { findSentMessage, type RecordId } from './historyRecords.ts'
import { parseHistoryPage } from './parseRecords.ts'
import { type ChatStreamEvent, readEventStream } from './streamEvents.ts'

const MAX_WAITS = 8

type SendOptions = ChatSendOptions & {
  signal: AbortSignal
  /** The ids of the user messages that were in the conversation before this one. */
  knownIds?: RecordId[]
  /**
   * Called if the server may have received the message. A 401 after that does not mean that the message was rejected.
   */
  onOutcomeUnknown?: () => void
}

export const isRunActive = (status: string | undefined) => status === 'queued' || status === 'running'

/** Yields the events of the running answer from its start, or nothing if none is running. */
export async function* resumeChatStream(conversationId: string, signal: AbortSignal): AsyncGenerator<ChatStreamEvent> {
  const response = await fetch(apiUrl(path`/conversations/${conversationId}/stream`), { signal })
  if (response.status === 401) throw new AuthRequired()
  if (response.status === 204 || !response.body) return
  if (!response.ok) throw new Error(`HTTP ${response.status}`)
  yield* readEventStream(response.body)
}

function postMessage(conversationId: string, text: string, send: SendOptions): Promise<Response> {
  const { body, headers } = chatRequestBody(text, send)
  return fetchBeforeSwitch(apiUrl(path`/conversations/${conversationId}/chat`), {
    method: 'POST',
    body,
    headers: { ...localeHeaders(), ...headers },
    signal: send.signal,
  })
}

async function errorFromResponse(response: Response): Promise<Error> {
  if (response.status === 401) return new AuthRequired()
  const errorBody = asRecord(parseJson(await response.text().catch(() => '')))
  return new ChatHttpError(response.status, asText(errorBody.error), errorBody)
}

async function checkDelivery(
  conversationId: string,
  text: string,
  { signal, knownIds = [], files }: SendOptions,
  wasBusy: boolean,
) {
  try {
    const response = await fetch(apiUrl(path`/conversations/${conversationId}`), { signal })
    if (response.status === 401) throw new AuthRequired()
    if (!response.ok) return 'unknown'
    const page = await fetchPagesBackToQuestion(conversationId, parseHistoryPage(await response.json()), signal)
    if (findSentMessage(page.messages, text, knownIds, files)) return 'recorded'
    // The assistant may be answering this message, even if it is not stored yet. But if the server was already busy
    // before the pause, the message would be stored by now, so the answer belongs to another message.
    return page.en_curso && !wasBusy ? 'unknown' : 'absent'
  } catch (error) {
    signal.throwIfAborted()
    if (error instanceof AuthRequired) throw error
    return 'unknown'
  }
}

/**
 * Sends a message and yields the events of its answer. After a 409 or a 5xx, the conversation's history shows whether
 * the server has the message, because the assistant must never act twice. Two errors prove that the server does not have
 * the message: a `ChatHttpError` with an error status, and an `AuthRequired` if `onOutcomeUnknown` was not called.
 */
export async function* sendChatMessage(
  conversationId: string,
  text: string,
  send: SendOptions,
): AsyncGenerator<ChatStreamEvent> {
  let response = await postMessage(conversationId, text, send)
  for (let waits = 0; !(response.ok && response.body); waits += 1) {
    // If the connection breaks before the response arrives, the browser may send the message again by itself. The
    // server then rejects the repetition with a 409, because it is already answering this very message.
    const isBusy = response.status === 409
    // At the first attempt, any other 4xx proves that the message was rejected. On a retry, it may mean that the first
    // attempt has arrived after all.
    if (response.status < 500 && !isBusy && !waits) throw await errorFromResponse(response)
    send.onOutcomeUnknown?.()
    if (waits === MAX_WAITS) throw new ApiError(response.status, commonErrorText('c.actualizando'))
    await abortableDelay(Math.min(1500 * (waits + 1), 5000), send.signal)
    const delivery = await checkDelivery(conversationId, text, send, isBusy)
    if (delivery === 'recorded') return yield* resumeChatStream(conversationId, send.signal)
    if (delivery === 'unknown') continue
    if (!GATEWAY_STATUSES.includes(response.status)) throw await errorFromResponse(response)
    response = await postMessage(conversationId, text, send)
  }
  yield* readEventStream(response.body)
}
