import { getLanguage } from '#locale/language.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'

/** What no screen words itself, in the language of this moment. */
export const failureText = (key: TextKey<typeof commonTexts>) => textsIn(getLanguage(), commonTexts)(key)

/** The server's refusal: its text as the message, and the HTTP status. Decide by type and status, never by text. */
export class ApiError extends Error {
  override name = 'ApiError'
  readonly status: number
  /** The answer as it came, for the few refusals that say more than `error`. */
  readonly body: Record<string, unknown>

  constructor(status: number, message: string, body: Record<string, unknown> = {}) {
    super(message)
    this.status = status
    this.body = body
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

/** No answer came, so a write may or may not have been done. */
export class NetworkError extends Error {
  override name = 'NetworkError'

  constructor(cause?: unknown) {
    super(failureText('c.sin_conexion'), { cause })
  }
}

export const hasStatus = (error: unknown, ...statuses: number[]): error is ApiError =>
  error instanceof ApiError && statuses.includes(error.status)

/** A 403 with a text of its own: the user lacks a right, and another try changes nothing. */
export const isRefusal = (error: unknown) => hasStatus(error, 403) && Boolean(error.body.error)

export const isNotFound = (error: unknown) => hasStatus(error, 403, 404) && !isRefusal(error)

/** What a failure says of itself. A bare status tells a bookkeeper nothing, so it is no reason. */
function reasonOf(error: unknown): string {
  const message = error instanceof Error ? error.message : ''
  const isBareStatus = error instanceof ApiError && [`HTTP ${error.status}`, `Error ${error.status}`].includes(message)
  return isBareStatus ? '' : message
}

/** The text to show for any failure. With nothing better to say it names the status, for whoever is asked for help. */
export function errorMessage(error: unknown, fallback?: string): string {
  const known = reasonOf(error) || fallback
  if (known) return known
  const general = failureText('c.fallo')
  return error instanceof ApiError ? `${general} (Error ${error.status})` : general
}

/** `lead` is a whole sentence that says what failed. The reason follows it, if there is one. */
export function withReason(lead: string, error: unknown): string {
  const reason = reasonOf(error)
  return reason && reason !== failureText('c.fallo') ? `${lead} ${reason}` : lead
}

/** No answer, or the server's own failure: it says nothing about what was asked for, and another try may work. */
export const isOutage = (error: unknown) => error instanceof Error && !(error instanceof ApiError && error.status < 500)
