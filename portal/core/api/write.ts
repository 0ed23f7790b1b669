import { ignoreDoubleClick } from '#base/clicks.ts'
import { isDeepEqual } from '#base/threeWayMerge.ts'
import { queryClient } from '../queryClient.ts'
import type { Id, VersionedChange } from './commonRecords.ts'
import { delayCompanySwitch, trackCompany } from './companySwitch.ts'
import { ApiError, commonErrorText, hasStatus, isOutage, RequestError, UnexpectedResponse } from './errors.ts'
import type { CurrentUser } from './sessionRecords.ts'
import { withTimeout } from './timing.ts'

/**
 * If the user has switched to another company since typing, asks whether the text should be saved there. Resolves to
 * the user's decision. Usually `confirmCompanyChange` of a draft.
 */
export type ConfirmCompany = () => Promise<boolean>

/** Properties of a write that do not follow from its HTTP method. `Reply` is the type of its checked response. */
export type WriteOptions<Reply = unknown> = {
  /** For a PUT or DELETE that adds or removes one more record each time it is sent. */
  notIdempotent?: boolean
  /** For a POST that has the same effect if it is sent twice, for example because the server recognizes its key. */
  idempotent?: boolean
  /** For a request that changes no record although it is no GET: a search, an export, a company switch. */
  readOnly?: boolean
  /**
   * Called before a record is sent that belongs to one company. The request does not name that company: the server
   * takes the chosen one, which may no longer be the one for which the user typed the record.
   */
  confirmCompany?: ConfirmCompany | false
  /**
   * Called after a lost response, to find out whether the server did the work. Returns what the response would have
   * been, or only true if nobody uses it. Must reject if "not done" could also mean "not done yet", as with payments.
   */
  wasApplied?: () => Promise<NoInfer<Reply> | false | null | undefined>
}

/** For a write that sets plain values: it was done if one of the server's rows now has all of them. */
export const appliedIfSaved = <Row extends object>(
  fields: Partial<Row>,
  fetchRows: () => Promise<readonly Row[]>,
): WriteOptions => ({
  async wasApplied() {
    const sent = Object.entries(fields).filter(([, value]) => value !== undefined)
    return (await fetchRows()).some((row) => sent.every(([name, value]) => isDeepEqual(row[name as keyof Row], value)))
  },
})

/** For a write that removes a row from a list: it was done if the list no longer has the row. */
export const appliedIfRemoved = (id: Id, fetchRows: () => Promise<ReadonlyArray<{ id: Id }>>): WriteOptions => ({
  wasApplied: async () => (await fetchRows()).every((row) => row.id !== id),
})

/** For a write that pauses, deletes or shares a record, or that restores the version before `version`. */
export const appliedIfChanged = (
  change: VersionedChange | { compartir: true },
  fetchRecord: () => Promise<{ activo: boolean; version?: number } | undefined>,
  version?: number,
): WriteOptions => ({
  async wasApplied() {
    const now = await fetchRecord()
    if ('activo' in change) return now?.activo === change.activo
    // A shared record is no longer in the user's own list.
    return 'volver_version_anterior' in change ? now && now.version !== version : !now
  },
})

/** Thrown if the user says no in a confirmation dialog. Nothing was sent, and there is no error to show. */
export class CancelledByUser extends Error {}

/**
 * For a write that first fetches other data: calls `confirmCompany` before that. Pass the returned function to the
 * write. It does not ask the user again, but rejects if the company has changed since.
 */
export async function confirmCompanyOnce(confirmCompany: ConfirmCompany | false): Promise<ConfirmCompany | false> {
  if (!confirmCompany) return false
  if (!(await confirmCompany())) throw new CancelledByUser()
  // Otherwise the caller would fetch the data of all companies.
  if (mustChooseCompany()) throw new Error(commonErrorText('c.que_empresa'))
  const isSameCompany = trackCompany()
  return async () => isSameCompany() || Promise.reject(new Error(commonErrorText('c.otra_empresa')))
}

/** For each running user action, a function that tells whether the company is still the one in which it began. */
const runningActions = new Set<() => boolean>()
/**
 * The same function for the action whose code is running now. Undefined if that action is not known. Browsers do not
 * have `AsyncContext` yet, which would replace this variable and `resumeActionAfter`.
 */
let currentAction: (() => boolean) | undefined

function setCurrentAction(action: typeof currentAction) {
  currentAction = action
  // What directly follows an `await` runs before the next timer. Later code may belong to another action.
  setTimeout(() => {
    currentAction = undefined
  })
}

/**
 * Waits for a step during which other user actions may run, such as a request or a dialog. The code after it still
 * counts as part of the action that started the step.
 */
export async function resumeActionAfter<Result>(step: () => Promise<Result>): Promise<Result> {
  const action = currentAction
  try {
    return await step()
  } finally {
    setCurrentAction(action)
  }
}

/** Marks a task that writes. The caller must show its error to the user, or have a reason not to. */
export async function runUserAction<Result>(task: () => Promise<Result>): Promise<Result> {
  const isSameCompany = trackCompany()
  // Not when the write is sent: the task may fetch data first, and the user may have clicked something else since.
  ignoreDoubleClick()
  runningActions.add(isSameCompany)
  setCurrentAction(isSameCompany)
  try {
    return await task()
  } finally {
    runningActions.delete(isSameCompany)
    // Otherwise a company switch would also wait for the screen to refetch its data.
    currentAction = undefined
  }
}

/** Throws if the company has been switched since the user started the running action. */
export function assertSameCompany() {
  // If it is not known which action is running this code, it may be any of them.
  const possibleActions = currentAction ? [currentAction] : [...runningActions]
  if (!possibleActions.every((isSameCompany) => isSameCompany())) throw new Error(commonErrorText('c.otra_empresa'))
}

/**
 * Whether the user must choose a company first. With several companies and none chosen, the server would put a new
 * record into the first one.
 */
export function mustChooseCompany() {
  const { empresa, empresas = [] } = queryClient.getQueryData<CurrentUser>(['me']) ?? {}
  return !empresa && empresas.length > 1
}

/**
 * Sends a GET with a time limit. If a user action sends it, its write may depend on the response, so company switches
 * wait for it.
 */
export function sendGet<Reply>(
  send: (signal: AbortSignal) => Promise<Reply>,
  signal?: AbortSignal | null,
  limitMs?: number,
): Promise<Reply> {
  const response = resumeActionAfter(() => withTimeout(send, signal, limitMs))
  // Switches need not wait for an action that began before the last one: it can no longer write. If the action is that
  // switch itself, it only refetches the screen's data.
  return currentAction?.() ? delayCompanySwitch(response) : response
}

/** The time limit of `wasApplied`. The user is waiting, and a dead server would be retried for half a minute. */
const MAX_CHECK_MS = 5000

/**
 * Sends a write. After a lost response, asks `wasApplied` whether the server did it. Without a clear answer the error
 * says that the outcome is unknown.
 */
export async function sendWrite<Reply>(
  send: () => Promise<Reply>,
  method: string,
  options: WriteOptions<Reply>,
): Promise<Reply> {
  if (options.readOnly) return resumeActionAfter(send)
  if (options.confirmCompany) await confirmCompanyOnce(options.confirmCompany)
  if (import.meta.env.MODE === 'test' && !runningActions.size && globalThis.document)
    throw new Error('Nobody is told how this write ends. Run it in useAction')
  // The user started this action with the data of the previous company.
  assertSameCompany()
  const isSameCompany = trackCompany()
  try {
    return await resumeActionAfter(send)
  } catch (error) {
    if (!(error instanceof RequestError) || !isOutage(error)) throw error
    // False if the server did not do the work, undefined if nobody knows. After a company switch, the records of the new
    // company tell nothing about this write.
    const applied =
      isSameCompany() && options.wasApplied
        ? await withTimeout(options.wasApplied, null, MAX_CHECK_MS).then(
            (found) => found || false,
            () => undefined,
          )
        : undefined
    if (applied) return applied
    const repeatRisk = options.notIdempotent || (method === 'POST' && !options.idempotent) ? 'duplicate' : 'none'
    // The server itself says why it refused, and another attempt can do no harm.
    if (repeatRisk === 'none' && error instanceof ApiError && error.body.error) throw error
    // After a 504, the server may still be working: only the proxy in front of it has stopped waiting. That matters only
    // if another attempt could do the work twice.
    if (applied === undefined || (repeatRisk === 'duplicate' && hasStatus(error, 504))) error.repeatRisk = repeatRisk
    // The error's own text leaves open whether the write was done, but now we know that it was not.
    else if (error instanceof UnexpectedResponse)
      Object.assign(error, { message: commonErrorText('c.fallo'), genericMessage: 'general' })
    throw error
  }
}
