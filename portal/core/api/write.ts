import { ignoreDoubleClick } from '#base/clicks.ts'
import { isDeepEqual } from '#base/threeWayMerge.ts'
import { queryClient } from '../queryClient.ts'
import type { Id, VersionedChange } from './commonRecords.ts'
import { delayCompanySwitch, trackCompany } from './companySwitch.ts'
import { ApiError, commonErrorText, hasStatus, isOutage, RequestError, UnexpectedResponse } from './errors.ts'
import type { CurrentUser } from './sessionRecords.ts'
import { withTimeout } from './timing.ts'

/**
 * Resolves to whether the typed text may be saved in the chosen company. Asks the user only if the company was switched
 * after typing. Usually the `confirmCompanyChange` of a draft.
 */
export type ConfirmCompany = () => Promise<boolean>

/** Properties of a write that do not follow from its HTTP method. `Reply` is the type of its checked response. */
export type WriteOptions<Reply = unknown> = {
  /** For a PUT or DELETE that adds or removes one more record each time it is sent. */
  notIdempotent?: boolean
  /** For a POST that has the same effect if it is sent twice, for example because the server recognizes its key. */
  idempotent?: boolean
  /** For a POST or PUT that changes no record: a search, an export, a company switch. */
  readOnly?: boolean
  /**
   * Called before sending a record that belongs to one company. The request does not name the company: the server takes
   * the chosen one, which the user may have switched after typing.
   */
  confirmCompany?: ConfirmCompany | false
  /**
   * Called after a lost response, to find out whether the server did the write. Returns the data that the response
   * would have had, or just true if nobody uses it. Must reject if the server may still be working, for example on a
   * payment.
   */
  wasApplied?: () => Promise<NoInfer<Reply> | false | null | undefined>
}

/**
 * For a write that saves fields of a row. After a lost response, a row with the same values shows that the write was
 * done.
 */
export const appliedIfSaved = <Row extends object>(
  fields: Partial<Row>,
  fetchRows: () => Promise<readonly Row[]>,
): WriteOptions => ({
  async wasApplied() {
    const sent = Object.entries(fields).filter(([, value]) => value !== undefined)
    return (await fetchRows()).some((row) => sent.every(([name, value]) => isDeepEqual(row[name as keyof Row], value)))
  },
})

/** For a write that removes a row from a list. After a lost response, a missing row shows that the write was done. */
export const appliedIfRemoved = (id: Id, fetchRows: () => Promise<ReadonlyArray<{ id: Id }>>): WriteOptions => ({
  wasApplied: async () => (await fetchRows()).every((row) => row.id !== id),
})

/** For a write that pauses, deletes or shares a record, or that goes back from `version` to the previous version. */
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
 * For a task that fetches data before it writes. Calls `confirmCompany` now. Pass the returned function to the write as
 * its `confirmCompany`: it does not ask the user again, but rejects if the company was switched in between.
 */
export async function confirmCompanyOnce(confirmCompany: ConfirmCompany | false): Promise<ConfirmCompany | false> {
  if (!confirmCompany) return false
  if (!(await confirmCompany())) throw new CancelledByUser()
  // If no company is chosen, the caller would fetch the data of all companies.
  if (mustChooseCompany()) throw new Error(commonErrorText('c.que_empresa'))
  const isSameCompany = trackCompany()
  return async () => isSameCompany() || Promise.reject(new Error(commonErrorText('c.otra_empresa')))
}

/** The running user actions. Each one is represented by a function that tells whether the company is still the same. */
const runningActions = new Set<() => boolean>()
/**
 * The user action to which the running code belongs, or undefined if that is unknown. `AsyncContext` could replace this
 * variable, but browsers do not have it yet.
 */
let currentAction: (() => boolean) | undefined

function setCurrentAction(action: typeof currentAction) {
  currentAction = action
  // Code that directly follows an `await` still runs before this timer. Later code may belong to another action.
  setTimeout(() => {
    currentAction = undefined
  })
}

/**
 * Waits for a step such as a request or a dialog. Other user actions may run during the step, so this function sets
 * `currentAction` again afterwards.
 */
export async function resumeActionAfter<Result>(step: () => Promise<Result>): Promise<Result> {
  const action = currentAction
  try {
    return await step()
  } finally {
    setCurrentAction(action)
  }
}

/**
 * Runs a task that the user has started and that changes data. The caller must show its error to the user, or have a
 * reason not to.
 */
export async function runUserAction<Result>(task: () => Promise<Result>): Promise<Result> {
  const isSameCompany = trackCompany()
  // Call this before the task, not when the write is sent. The task may fetch data first, and the user may click
  // something else while waiting.
  ignoreDoubleClick()
  runningActions.add(isSameCompany)
  setCurrentAction(isSameCompany)
  try {
    return await task()
  } finally {
    runningActions.delete(isSameCompany)
    // The screen refetches its data after this. A company switch must not wait for those requests.
    currentAction = undefined
  }
}

/** Throws if the company has been switched since the user started the running action. */
export function assertSameCompany() {
  // If the current action is unknown, this code may belong to any of the running actions.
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
 * Sends a GET with a time limit. If a user action sends the GET, company switches wait for the response, because the
 * action may need it for a write.
 */
export function sendGet<Reply>(
  send: (signal: AbortSignal) => Promise<Reply>,
  signal?: AbortSignal | null,
  limitMs?: number,
): Promise<Reply> {
  const response = resumeActionAfter(() => withTimeout(send, signal, limitMs))
  // `currentAction` returns false if the company was switched after the action began. Such an action can no longer
  // write, so the next switch need not wait for this response.
  return currentAction?.() ? delayCompanySwitch(response) : response
}

/** The time limit for `wasApplied`. Without it, the user would wait half a minute if the server is down. */
const MAX_CHECK_MS = 5000

/**
 * Sends a write. After a lost response, calls `wasApplied` to find out whether the server did the write. If that fails
 * too, or there is no `wasApplied`, the error says that the outcome is unknown.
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
  // If the company has changed since the user started this action, the write would use data of the previous company.
  assertSameCompany()
  const isSameCompany = trackCompany()
  try {
    return await resumeActionAfter(send)
  } catch (error) {
    if (!(error instanceof RequestError) || !isOutage(error)) throw error
    // False if the server did not do the write, undefined if that is unknown. After a company switch it is always
    // unknown, because `wasApplied` would look at the new company's records.
    const applied =
      isSameCompany() && options.wasApplied
        ? await withTimeout(options.wasApplied, null, MAX_CHECK_MS).then(
            (found) => found || false,
            () => undefined,
          )
        : undefined
    if (applied) return applied
    const repeatRisk = options.notIdempotent || (method === 'POST' && !options.idempotent) ? 'duplicate' : 'none'
    // Show the server's own error text if another attempt can do no harm.
    if (repeatRisk === 'none' && error instanceof ApiError && error.body.error) throw error
    // After a 504, only the proxy has stopped waiting: the server may still be doing the write. That is a risk if
    // another attempt could create a duplicate.
    if (applied === undefined || (repeatRisk === 'duplicate' && hasStatus(error, 504))) error.repeatRisk = repeatRisk
    // We know that the write was not done. The error's own text leaves that open, so replace it.
    else if (error instanceof UnexpectedResponse)
      Object.assign(error, { message: commonErrorText('c.fallo'), genericMessage: 'general' })
    throw error
  }
}
