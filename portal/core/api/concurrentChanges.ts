import { isDeepEqual, threeWayMerge } from '#base/threeWayMerge.ts'
import { commonErrorText } from './errors.ts'
import { assertSameCompany } from './write.ts'

declare const MERGED: unique symbol

/**
 * The body of a call that replaces a whole record and does not check its revision. If it were built from the record as
 * the user opened it, it would undo what a colleague has saved since. So only `mergeWithNewest` creates this type.
 */
export type MergedWithNewest<Body> = Body & { readonly [MERGED]: true }

/**
 * Applies the user's changes (from `original` to `edited`) to the newest version of a record. `fetchNewest` resolves to
 * undefined for a new record.
 */
export async function mergeWithNewest<Values extends object, Body = Values>(
  original: Values,
  edited: Values,
  fetchNewest: () => Promise<Values | undefined>,
  toBody?: (newest: Values) => Body,
) {
  const newest = threeWayMerge(original, edited, (await fetchNewest()) ?? original)
  return (toBody ? toBody(newest) : newest) as MergedWithNewest<Body>
}

/** Returns a function that refetches a list and finds the record with this id in it. */
export const createRowFetcher =
  <Row extends { id?: string }>(id: string | undefined, fetchRows: () => Promise<Row[]>) =>
  async () =>
    id ? (await fetchRows()).find((row) => row.id === id) : undefined

/**
 * Throws if a colleague has changed the data that the user saw. Call it before a write that is right only for that
 * data. The action then refetches the data, so that the user sees the change.
 */
export function assertUnchanged(now: unknown, shown: unknown, message = commonErrorText('c.cambiado')) {
  if (isDeepEqual(now, shown)) return
  // `now` may be data of the next company. Nobody has changed anything then.
  assertSameCompany()
  throw new Error(message)
}

/**
 * The data beside a form as it was when the user started typing (see `useDraft`). It can be refetched below the open
 * form without the user noticing. A failed check reports the change and stores the new data here, so that a second try
 * succeeds.
 */
export type Snapshot<Shown> = {
  data?: Shown
  /**
   * What is known about the row that the user added last: the ids of the rows that they knew before, and which rows may
   * be that one. `isSimilar` is a method because TypeScript then also accepts functions that need more fields.
   */
  ownRow?: { before: string[]; isSimilar(row: { id: string }): boolean } | undefined
}

/** Like `assertUnchanged`, but compares with the data from when the user started typing. */
export function assertUnchangedSinceTyping<Shown>(now: Shown, snapshot: Snapshot<Shown>) {
  const { data } = snapshot
  snapshot.data = now
  assertUnchanged(now, data)
}

const idsOf = (rows: Array<{ id: string }>) => rows.map(({ id }) => id)

/**
 * Throws if a list has rows that the user has not seen. Call it before adding a row, such as a payment: a colleague may
 * just have recorded the same one. `snapshot` has the ids of the rows that the user saw. Rows for which `isSimilar`
 * returns false are ignored.
 */
export function assertNoNewRows<Row extends { id: string }>(
  now: Row[],
  snapshot: Snapshot<string[]>,
  isSimilar: (row: Row) => boolean,
) {
  const { ownRow } = snapshot
  // If the list has not loaded yet, the user has seen no rows, and even those of last year would look new.
  const seen = snapshot.data ?? idsOf(now)
  const known = new Set([...seen, ...(ownRow?.before ?? [])])
  if (ownRow) {
    // If the user has not seen a list with the row that they added last, one of the new rows is their own.
    const others = new Set([...ownRow.before, ...idsOf(now.filter((row) => !ownRow.isSimilar(row)))])
    const found = seen.every((id) => others.has(id)) && now.findLast(({ id }) => !others.has(id))
    if (found) known.add(found.id)
  }
  const unseen = now.filter((row) => !known.has(row.id) && isSimilar(row))
  snapshot.data = [...known, ...idsOf(unseen)]
  assertUnchanged(unseen, [], commonErrorText('c.registro_nuevo'))
}

/**
 * Adds a row to a list by calling `send`, but throws first if the list has a similar row that the user has not seen. If
 * the page was reloaded after a lost response, the restored form may contain a row that was already added.
 */
export async function addRowOnce<Row extends { id: string }, Reply>(
  fetchRows: () => Promise<Row[]>,
  isSimilar: (row: Row) => boolean,
  snapshot: Snapshot<string[]>,
  send: () => Promise<Reply>,
) {
  const before = await fetchRows()
  assertNoNewRows(before, snapshot, isSimilar)
  const reply = await send()
  // The next call then does not take this row for a colleague's. Include the rows that the user saw: a list that is cut to
  // the newest rows may no longer have all of them.
  snapshot.ownRow = { before: [...(snapshot.data ?? []), ...idsOf(before.filter(isSimilar))], isSimilar }
  return reply
}

/**
 * Like `assertUnchanged`, for one row of a list. Call it before an approval, which sends only the row's id. `fields`
 * are those that matter for the decision: others may change with every request and would always block it.
 */
export async function assertRowUnchanged<Row extends { id?: string }>(
  shown: Row,
  fetchRows: () => Promise<Row[]>,
  fields: Array<keyof Row>,
) {
  const now = await createRowFetcher(shown.id, fetchRows)()
  assertUnchanged(
    now && fields.map((field) => now[field]),
    fields.map((field) => shown[field]),
  )
}
