import { addFullStop } from '#base/text.ts'
import { screenLanguage } from '#locale/language.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'

/** Returns a general error text in the language of the screen. Use it if the screen has no text of its own. */
export const commonErrorText = (key: TextKey<typeof commonTexts>) => textsIn(screenLanguage(), commonTexts)(key)

/** Which generic text an error has: its HTTP status, "the server is restarting", or a general sentence. */
type GenericMessage = 'status' | 'restart' | 'general'

/** The error of a request that returned no data. */
export class RequestError extends Error {
  /**
   * Whether sending the write again could create a duplicate. Undefined if it is known whether the server did the
   * write.
   */
  repeatRisk?: 'none' | 'duplicate'
  /** The kind of general text in `message`. Undefined if the text comes from the server or from the caller. */
  genericMessage?: GenericMessage
}

const unauthorizedListeners = new Set<() => void>()

/** Calls `listener` after every response with status 401, because the session may have ended. */
export function onUnauthorized(listener: () => void) {
  unauthorizedListeners.add(listener)
  return () => void unauthorizedListeners.delete(listener)
}

/**
 * An error response of the server. `message` is the server's text, which is only for the user: code must check `status`
 * and `body`.
 */
export class ApiError extends RequestError {
  override name = 'ApiError'
  readonly status: number
  /** The response's body. A few error responses have more fields than `error`. */
  readonly body: Record<string, unknown>

  constructor(status: number, text?: string, body: Record<string, unknown> = {}, genericMessage?: GenericMessage) {
    super(text || `HTTP ${status}`)
    this.status = status
    this.body = body
    this.genericMessage = text ? genericMessage : 'status'
    if (status === 401) for (const listener of unauthorizedListeners) listener()
  }
}

export class AuthRequired extends ApiError {
  override name = 'AuthRequired'

  constructor() {
    super(401, 'Sesión requerida')
  }
}

/** A chat message that the server rejected. */
export class ChatHttpError extends ApiError {
  override name = 'ChatHttpError'
}

/** The error of a request that got no response. */
export class NetworkError extends RequestError {
  override name = 'NetworkError'

  constructor(cause?: unknown, text: TextKey<typeof commonTexts> = 'c.sin_conexion') {
    super(commonErrorText(text), { cause })
  }
}

/** A response that is not the expected data: a proxy's HTML page, an incomplete record, a list without its rows. */
export class UnexpectedResponse extends NetworkError {
  override name = 'UnexpectedResponse'

  constructor(response?: unknown) {
    super(response, 'c.ilegible')
  }
}

export const hasStatus = (error: unknown, ...statuses: number[]): error is ApiError =>
  error instanceof ApiError && statuses.includes(error.status)

/** Whether the user lacks a permission: a 403 with a text of its own. Trying again would not help. */
export const isPermissionDenied = (error: unknown) => hasStatus(error, 403) && Boolean(error.body.error)

export const isNotFound = (error: unknown) => hasStatus(error, 403, 404) && !isPermissionDenied(error)

/** Whether the server may have done a write that failed with this error. */
export const isOutcomeUnknown = (error: unknown): error is RequestError =>
  error instanceof RequestError && error.repeatRisk !== undefined

/**
 * Whether a chosen file can no longer be read: it was moved or changed, is open in another program, or was not
 * downloaded from its cloud drive.
 */
const isUnreadableFile = (error: unknown) =>
  error instanceof DOMException && ['NotFoundError', 'NotReadableError'].includes(error.name)

/** Returns an explanation that a bookkeeper understands. Empty for most errors that have only an HTTP status. */
function explainError(error: unknown): string {
  const genericMessage = error instanceof RequestError && error.genericMessage
  // A 413 usually comes from a proxy in front of the server, without a text for the user.
  if (genericMessage === 'status') return hasStatus(error, 413) ? commonErrorText('c.muy_grande') : ''
  if (isUnreadableFile(error)) return commonErrorText('c.archivo_ilegible')
  // The messages of these errors suggest trying again, which is wrong if the write may have been done.
  const suggestsRetry = error instanceof NetworkError || genericMessage === 'restart'
  if (suggestsRetry && isOutcomeUnknown(error)) return commonErrorText('c.sin_respuesta')
  return error instanceof Error ? error.message : ''
}

/**
 * Returns the text to show for any error. `fallback` is used if the error has no explanation of its own. If both are
 * missing, the text has the HTTP status, which helps the support. `advice` is added if the server may have done the
 * write. By default it tells the user to check the data first.
 */
export function errorMessage(error: unknown, fallback?: string, advice?: string): string {
  const generalText = commonErrorText('c.fallo')
  const textWithStatus = error instanceof ApiError ? generalText.replace('.', ` (Error ${error.status}).`) : generalText
  const reason = explainError(error) || fallback || textWithStatus
  return isOutcomeUnknown(error) ? `${addFullStop(reason)} ${advice ?? commonErrorText('c.quizas_hecho')}` : reason
}

/**
 * Returns `whatFailed`, a sentence, followed by the reason if there is one. If the server may have done the write,
 * leaves out `whatFailed`, because it could be untrue.
 */
export function addErrorReason(whatFailed: string, error: unknown): string {
  if (isOutcomeUnknown(error)) return errorMessage(error)
  const isGeneral = error instanceof RequestError && error.genericMessage === 'general'
  const reason = !isGeneral && explainError(error)
  return reason ? `${whatFailed} ${reason}` : whatFailed
}

/** Whether there was no response or the server itself failed, so that trying again may work. */
export const isOutage = (error: unknown) => error instanceof Error && !(error instanceof ApiError && error.status < 500)
