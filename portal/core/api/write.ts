import { ignoreDoubleClick } from '#base/press.ts'
import { isDeepEqual } from '#base/threeWayMerge.ts'
import { queryClient } from '../queryClient.ts'
import type { Id, VersionedChange } from './commonRecords.ts'
import { trackCompany } from './companySwitch.ts'
import { failureText, isOutage, RequestError, UnexpectedResponse } from './errors.ts'
import type { CurrentUser } from './sessionRecords.ts'
import { withTimeout } from './timing.ts'

/** Whether what was typed may go to the company that is chosen by now: `confirmCompanyChange` of its draft. */
export type ConfirmCompany = () => Promise<boolean>

/** What a call says of itself where its verb does not say it. `Reply` is what its `response` gives. */
export type WriteOptions<Reply = unknown> = {
  /** A PUT or DELETE that would add or remove one more with every attempt. */
  notIdempotent?: boolean
  /** It carries a typed password or key, which a broken connection must not send again and again. */
  hasSecret?: boolean
  /** A POST that carries a key by which the server knows it again. */
  idempotent?: boolean
  /** Sent as a write, it changes no record: a search, an export, the way to another company. */
  readOnly?: boolean
  /** Its record belongs to one company, which it does not name: the server takes the one chosen in the top bar. */
  confirmCompany?: ConfirmCompany | false
  /**
   * For a lost answer: what the write would have answered, or where nobody reads that, whether the server holds what was
   * sent. It rejects where "no" might mean "not yet", as with money.
   */
  wasApplied?: () => Promise<NoInfer<Reply> | false | null | undefined>
}

/** For a write that sets plain values: it was done if one of the server's rows has them all now. */
export const appliedIfSaved = <Row extends object>(
  fields: Partial<Row>,
  fetchRows: () => Promise<readonly Row[]>,
): WriteOptions => ({
  async wasApplied() {
    const sent = Object.entries(fields).filter(([, value]) => value !== undefined)
    return (await fetchRows()).some((row) => sent.every(([name, value]) => isDeepEqual(row[name as keyof Row], value)))
  },
})

/** For a write that takes a row out of its list. */
export const appliedIfRemoved = (id: Id, fetchRows: () => Promise<ReadonlyArray<{ id: Id }>>): WriteOptions => ({
  wasApplied: async () => (await fetchRows()).every((row) => row.id !== id),
})

/** For what can be paused, deleted, shared or, if it has versions, set back from `version`. */
export const appliedIfChanged = (
  change: VersionedChange | { compartir: true },
  fetchRecord: () => Promise<{ activo: boolean; version?: number } | undefined>,
  version?: number,
): WriteOptions => ({
  async wasApplied() {
    const now = await fetchRecord()
    if ('activo' in change) return now?.activo === change.activo
    // Shared, it is no longer the user's own.
    return 'volver_version_anterior' in change ? now && now.version !== version : !now
  },
})

/** Whoever was asked has thought better of it: nothing was sent, and nothing has failed. */
export class CancelledByUser extends Error {}

/** Asks before a look at what the company holds. The write that follows need not ask again, and goes to no other one. */
export async function confirmCompanyOnce(confirmCompany: ConfirmCompany | false): Promise<ConfirmCompany | false> {
  if (!confirmCompany) return false
  if (!(await confirmCompany())) throw new CancelledByUser()
  // That look would find what all of them hold.
  if (mustChooseCompany()) throw new Error(failureText('c.que_empresa'))
  const isSameCompany = trackCompany()
  return async () => isSameCompany() || Promise.reject(new Error(failureText('c.otra_empresa')))
}

/** For each one, whether the session is still with the company in which it began. */
const openActions = new Set<() => boolean>()

/** For what reaches people: whoever calls this tells how the task ended, or answers for their not having to know. */
export async function runUserAction<Result>(task: () => Promise<Result>): Promise<Result> {
  const isSameCompany = trackCompany()
  openActions.add(isSameCompany)
  try {
    return await task()
  } finally {
    openActions.delete(isSameCompany)
  }
}

/** With several companies and none chosen, the server would give a new record to the first. */
export function mustChooseCompany() {
  const { empresa, empresas = [] } = queryClient.getQueryData<CurrentUser>(['me']) ?? {}
  return !empresa && empresas.length > 1
}

/** The person waits meanwhile, and a server that is gone would be asked for half a minute. */
const MAX_CHECK_MS = 5000

/**
 * The one road of a request function's writes. An outage says nothing about whether the work was done: the call finds
 * out, or its failure says that nobody knows.
 */
export async function sendWrite<Reply>(
  send: () => Promise<Reply>,
  method: string,
  options: WriteOptions<Reply>,
): Promise<Reply> {
  if (options.readOnly) return send()
  if (options.confirmCompany) await confirmCompanyOnce(options.confirmCompany)
  if (import.meta.env.MODE === 'test' && !openActions.size && globalThis.document)
    throw new Error('Nobody is told how this write ends. Run it in useAction')
  // It was read, or asked about, in the company before.
  if (openActions.size && ![...openActions].some((isSameCompany) => isSameCompany()))
    throw new Error(failureText('c.otra_empresa'))
  const isSameCompany = trackCompany()
  ignoreDoubleClick()
  try {
    return await send()
  } catch (error) {
    if (!(error instanceof RequestError) || !isOutage(error)) throw error
    // The next company's records do not tell.
    const check =
      isSameCompany() && options.wasApplied ? withTimeout(options.wasApplied, null, MAX_CHECK_MS) : undefined
    const outcome = await check?.then((applied) => ({ applied })).catch(() => undefined)
    if (outcome?.applied) return outcome.applied
    if (!outcome)
      error.repeatRisk = options.notIdempotent || (method === 'POST' && !options.idempotent) ? 'duplicate' : 'none'
    // That an answer could not be read leaves open whether it was done.
    else if (error instanceof UnexpectedResponse)
      Object.assign(error, { message: failureText('c.fallo'), genericMessage: 'general' })
    throw error
  }
}
