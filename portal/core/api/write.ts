import { areSame } from '#base/merged.ts'
import { spendPress } from '#base/press.ts'
import { queryClient } from '../queryClient.ts'
import type { Id, VersionedChange } from './commonRecords.ts'
import { failureText, isOutage, RequestFailure, UnexpectedAnswer } from './errors.ts'
import { companyStays } from './sessionMoves.ts'
import type { CurrentUser } from './sessionRecords.ts'
import { withTimeout } from './timing.ts'

/** Whether what was typed may go to the company that is chosen by now: `mayGoToChosen` of its draft. */
export type MayGo = () => Promise<boolean>

/** What a call says of itself where its verb does not say it. `Reply` is what its `answer` gives. */
export type Kind<Reply = unknown> = {
  /** A PUT or DELETE that would add or remove one more with every attempt. */
  once?: boolean
  /** It carries a typed password or key, which a broken connection must not send again and again. */
  secret?: boolean
  /** A POST that carries a key by which the server knows it again. */
  keyed?: boolean
  /** Sent as a write, it changes no record: a search, an export, the way to another company. */
  reads?: boolean
  /** Its record belongs to one company, which it does not name: the server takes the one chosen in the top bar. */
  ofChosenCompany?: MayGo | false
  /**
   * For a lost answer: what the write would have answered, or where nobody reads that, whether the server holds what was
   * sent. It rejects where "no" might mean "not yet", as with money.
   */
  seen?: () => Promise<NoInfer<Reply> | false | null | undefined>
}

/** For a write that sets plain values: it was done if one of the server's rows has them all now. */
export const sets = <Row extends object>(fields: Partial<Row>, readRows: () => Promise<readonly Row[]>): Kind => ({
  async seen() {
    const sent = Object.entries(fields).filter(([, value]) => value !== undefined)
    return (await readRows()).some((row) => sent.every(([name, value]) => areSame(row[name as keyof Row], value)))
  },
})

/** For a write that takes a row out of its list. */
export const removes = (id: Id, readRows: () => Promise<ReadonlyArray<{ id: Id }>>): Kind => ({
  seen: async () => (await readRows()).every((row) => row.id !== id),
})

/** For what can be paused, deleted, shared or, if it has versions, set back from `version`. */
export const alters = (
  change: VersionedChange | { compartir: true },
  findNow: () => Promise<{ activo: boolean; version?: number } | undefined>,
  version?: number,
): Kind => ({
  async seen() {
    const now = await findNow()
    if ('activo' in change) return now?.activo === change.activo
    // Shared, it is no longer the user's own.
    return 'volver_version_anterior' in change ? now && now.version !== version : !now
  },
})

/** Whoever was asked has thought better of it: nothing was sent, and nothing has failed. */
export class GivenUp extends Error {}

/** Asks before a look at what the company holds. The write that follows need not ask again, and goes to no other one. */
export async function askFirst(mayGo: MayGo | false): Promise<MayGo | false> {
  if (!mayGo) return false
  if (!(await mayGo())) throw new GivenUp()
  // That look would find what all of them hold.
  if (lacksCompany()) throw new Error(failureText('c.que_empresa'))
  const stays = companyStays()
  return async () => stays() || Promise.reject(new Error(failureText('c.otra_empresa')))
}

/** For each one, whether the session is still with the company in which it began. */
const openActions = new Set<() => boolean>()

/** For what reaches people: whoever calls this tells how the task ended, or answers for their not having to know. */
export async function asAction<Result>(task: () => Promise<Result>): Promise<Result> {
  const stays = companyStays()
  openActions.add(stays)
  try {
    return await task()
  } finally {
    openActions.delete(stays)
  }
}

/** With several companies and none chosen, the server would give a new record to the first. */
export function lacksCompany() {
  const { empresa, empresas = [] } = queryClient.getQueryData<CurrentUser>(['me']) ?? {}
  return !empresa && empresas.length > 1
}

/** The person waits meanwhile, and a server that is gone would be asked for half a minute. */
const LONGEST_LOOK_MS = 5000

/**
 * The one road of a request function's writes. An outage says nothing about whether the work was done: the call finds
 * out, or its failure says that nobody knows.
 */
export async function asWrite<Reply>(send: () => Promise<Reply>, method: string, kind: Kind<Reply>): Promise<Reply> {
  if (kind.reads) return send()
  if (kind.ofChosenCompany) await askFirst(kind.ofChosenCompany)
  if (import.meta.env.MODE === 'test' && !openActions.size && globalThis.document)
    throw new Error('Nobody is told how this write ends. Run it in useAction')
  // It was read, or asked about, in the company before.
  if (openActions.size && ![...openActions].some((stays) => stays())) throw new Error(failureText('c.otra_empresa'))
  const stays = companyStays()
  spendPress()
  try {
    return await send()
  } catch (error) {
    if (!(error instanceof RequestFailure) || !isOutage(error)) throw error
    // The next company's records do not tell.
    const look = stays() && kind.seen ? withTimeout(kind.seen, null, LONGEST_LOOK_MS) : undefined
    const found = await look?.then((seen) => ({ seen })).catch(() => undefined)
    if (found?.seen) return found.seen
    if (!found) error.doubt = kind.once || (method === 'POST' && !kind.keyed) ? 'double' : 'harmless'
    // That an answer could not be read leaves open whether it was done.
    else if (error instanceof UnexpectedAnswer)
      Object.assign(error, { message: failureText('c.fallo'), standIn: 'general' })
    throw error
  }
}
