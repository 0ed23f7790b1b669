import { endSentence } from '#base/text.ts'
import { screenLanguage } from '#locale/language.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'

/** What no screen words itself, in its language. */
export const failureText = (key: TextKey<typeof commonTexts>) => textsIn(screenLanguage(), commonTexts)(key)

/** What a failure says that nobody has worded: the bare status, that the server restarts, or a general sentence. */
type GenericMessage = 'status' | 'restart' | 'general'

/** A request that brought no data. */
export class RequestError extends Error {
  /** Of a write that the server may have carried out all the same: what another try would do then. */
  repeatRisk?: 'none' | 'duplicate'
  /** Set where the message is neither the server's text nor the caller's. */
  genericMessage?: GenericMessage
}

const listeners = new Set<() => void>()

/** Hears of every 401, whatever asked: the session may be gone. */
export function onUnauthorised(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** The server's refusal: its text as the message, and the HTTP status. Decide by the fields, never by text. */
export class ApiError extends RequestError {
  override name = 'ApiError'
  readonly status: number
  /** The answer as it came, for the few refusals that say more than `error`. */
  readonly body: Record<string, unknown>

  constructor(status: number, text?: string, body: Record<string, unknown> = {}, genericMessage?: GenericMessage) {
    super(text || `HTTP ${status}`)
    this.status = status
    this.body = body
    this.genericMessage = text ? genericMessage : 'status'
    if (status === 401) for (const listener of listeners) listener()
  }
}

export class AuthRequired extends ApiError {
  override name = 'AuthRequired'

  constructor() {
    super(401, 'Sesión requerida')
  }
}

/** A chat message that the server refused. */
export class ChatHttpError extends ApiError {
  override name = 'ChatHttpError'
}

/** No answer came. */
export class NetworkError extends RequestError {
  override name = 'NetworkError'

  constructor(cause?: unknown, text: TextKey<typeof commonTexts> = 'c.sin_conexion') {
    super(failureText(text), { cause })
  }
}

/** What came in its place is not what was asked for: a page of the network's, a broken record, a list without its rows. */
export class UnexpectedResponse extends NetworkError {
  override name = 'UnexpectedResponse'

  constructor(response?: unknown) {
    super(response, 'c.ilegible')
  }
}

export const hasStatus = (error: unknown, ...statuses: number[]): error is ApiError =>
  error instanceof ApiError && statuses.includes(error.status)

/** A 403 with a text of its own: the user lacks a right, and another try changes nothing. */
export const isPermissionDenied = (error: unknown) => hasStatus(error, 403) && Boolean(error.body.error)

export const isNotFound = (error: unknown) => hasStatus(error, 403, 404) && !isPermissionDenied(error)

/** Nobody knows whether this write was done. */
export const isOutcomeUnknown = (error: unknown): error is RequestError =>
  error instanceof RequestError && error.repeatRisk !== undefined

/** A chosen file that was moved or changed, is open elsewhere, or has not come from its cloud drive. */
const isUnreadableFile = (error: unknown) =>
  error instanceof DOMException && ['NotFoundError', 'NotReadableError'].includes(error.name)

/** What a failure says of itself. A bare status tells a bookkeeper nothing, so it is no reason. */
function reasonOf(error: unknown): string {
  const genericMessage = error instanceof RequestError && error.genericMessage
  if (genericMessage === 'status') return ''
  if (isUnreadableFile(error)) return failureText('c.archivo_ilegible')
  // Their own texts ask for another try.
  const suggestsRetry = error instanceof NetworkError || genericMessage === 'restart'
  if (suggestsRetry && isOutcomeUnknown(error)) return failureText('c.sin_respuesta')
  return error instanceof Error ? error.message : ''
}

/**
 * The text to show for any failure. With nothing better to say it names the status, for whoever is asked for help.
 * `advice` is what to do where nobody knows whether the work was done, if looking at the data does not tell.
 */
export function errorMessage(error: unknown, fallback?: string, advice?: string): string {
  const generalText = failureText('c.fallo')
  const textWithStatus = error instanceof ApiError ? generalText.replace('.', ` (Error ${error.status}).`) : generalText
  const reason = reasonOf(error) || fallback || textWithStatus
  return isOutcomeUnknown(error) ? `${endSentence(reason)} ${advice ?? failureText('c.quizas_hecho')}` : reason
}

/** `lead` is a whole sentence that says what failed. The reason follows it, if there is one. */
export function withReason(lead: string, error: unknown): string {
  if (isOutcomeUnknown(error)) return errorMessage(error)
  const isGeneral = error instanceof RequestError && error.genericMessage === 'general'
  const reason = !isGeneral && reasonOf(error)
  return reason ? `${lead} ${reason}` : lead
}

/** No answer, or the server's own failure: it says nothing about what was asked for, and another try may work. */
export const isOutage = (error: unknown) => error instanceof Error && !(error instanceof ApiError && error.status < 500)
