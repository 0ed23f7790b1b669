import { isDeepEqual, threeWayMerge } from '#base/threeWayMerge.ts'
import { failureText } from './errors.ts'

declare const MERGED: unique symbol

/**
 * What is sent to a call that takes a whole record and no revision. Made from the record as it was when somebody opened
 * it, it would undo what a colleague has saved since: only `mergeWithNewest` makes it.
 */
export type MergedWithNewest<Body> = Body & { readonly [MERGED]: true }

/** `mine` is `shown` with a person's changes. `read` gives nothing for a record that is new. */
export async function mergeWithNewest<Values extends object, Body = Values>(
  original: Values,
  edited: Values,
  fetchNewest: () => Promise<Values | undefined>,
  toBody?: (newest: Values) => Body,
) {
  const newest = threeWayMerge(original, edited, (await fetchNewest()) ?? original)
  return (toBody ? toBody(newest) : newest) as MergedWithNewest<Body>
}

/** Finds a record anew in its list. */
export const rowFetcher =
  <Row extends { id?: string }>(id: string | undefined, fetchRows: () => Promise<Row[]>) =>
  async () =>
    id ? (await fetchRows()).find((row) => row.id === id) : undefined

/**
 * For a step that is right only for what somebody saw: nothing is sent once a colleague has changed it. What the action
 * refreshes then shows it.
 */
export function assertUnchanged(now: unknown, shown: unknown, message = failureText('c.cambiado')) {
  if (!isDeepEqual(now, shown)) throw new Error(message)
}

/**
 * What stood beside a form when somebody began to type, as `useDraft` keeps it: it is read anew under the open form, and
 * nobody is told. A check that refuses has told them, so from then on it counts as that check has read it.
 */
export type Snapshot<Shown> = { data?: Shown }

/** `assertUnchanged` for what was typed. */
export function assertUnchangedSinceTyping<Shown>(now: Shown, snapshot: Snapshot<Shown>) {
  const { data } = snapshot
  snapshot.data = now
  assertUnchanged(now, data)
}

/**
 * Before one more row is added to a list, as a payment is: one that was not there yet may be the very same, from a
 * colleague. `snapshot` holds ids: their order, and what else a server tells of the rows, do not matter.
 */
export function assertNoNewRows(now: Array<{ id: string }>, snapshot: Snapshot<string[]>) {
  const seen = new Set(snapshot.data)
  const unseen = now.flatMap(({ id }) => (seen.has(id) ? [] : id))
  snapshot.data = [...seen, ...unseen]
  assertUnchanged(unseen, [])
}

/**
 * `assertUnchanged` for a row of a list. A signature begins with it: only the id is sent, and not what somebody read. That is
 * named, since a server may tell more of a row, and anew each time: nobody could ever sign.
 */
export async function assertRowUnchanged<Row extends { id?: string }>(
  shown: Row,
  fetchRows: () => Promise<Row[]>,
  fields: Array<keyof Row>,
) {
  const now = await rowFetcher(shown.id, fetchRows)()
  assertUnchanged(
    now && fields.map((field) => now[field]),
    fields.map((field) => shown[field]),
  )
}
