import { isDeepEqual, threeWayMerge } from '#base/threeWayMerge.ts'
import { commonErrorText } from './errors.ts'
import { assertSameCompany } from './write.ts'

declare const MERGED: unique symbol

/**
 * The body of a request that replaces a whole record, if the server does not check the record's revision. Without the
 * latest changes of colleagues, the request would undo them. So only `mergeWithNewest` can create this type.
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
 * Throws if a colleague has changed the data that the user saw. Call it before a write that could be wrong for the
 * changed data. The action then refetches the data, so that the user sees the change.
 */
export function assertUnchanged(now: unknown, shown: unknown, message = commonErrorText('c.cambiado')) {
  if (isDeepEqual(now, shown)) return
  // If the company was switched, `now` is the new company's data. Then throw the error about the switch instead.
  assertSameCompany()
  throw new Error(message)
}

/**
 * The data beside a form, as it was when the user started typing (see `useDraft`). A later refetch may go unnoticed, so
 * a check before saving compares this data with the newest. If they differ, it stores the newest data here, so that a
 * second try succeeds.
 */
export type Snapshot<Shown> = {
  data?: Shown
  /**
   * Helps to recognize the row that the user added last, whose id is unknown: the row is not in `before`, and
   * `isSimilar` returns true for it. `isSimilar` must be a method, so that TypeScript accepts functions that need more
   * fields than `id`.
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
 * Throws if a list has new rows similar to the one to add, since a colleague may just have recorded the same payment.
 * `snapshot` has the ids of the rows that the user has seen.
 */
export function assertNoNewRows<Row extends { id: string }>(
  now: Row[],
  snapshot: Snapshot<string[]>,
  isSimilar: (row: Row) => boolean,
) {
  const { ownRow } = snapshot
  // If the list had not loaded, the user has not seen any row. Count all rows as seen, or even last year's rows would
  // look new.
  const seen = snapshot.data ?? idsOf(now)
  const known = new Set([...seen, ...(ownRow?.before ?? [])])
  if (ownRow) {
    // If the list that the user saw does not have the row that they added last, one of the new rows is their own.
    const others = new Set([...ownRow.before, ...idsOf(now.filter((row) => !ownRow.isSimilar(row)))])
    const found = seen.every((id) => others.has(id)) && now.findLast(({ id }) => !others.has(id))
    if (found) known.add(found.id)
  }
  const unseen = now.filter((row) => !known.has(row.id) && isSimilar(row))
  snapshot.data = [...known, ...idsOf(unseen)]
  assertUnchanged(unseen, [], commonErrorText('c.registro_nuevo'))
}

/**
 * Adds a row by calling `send`. Throws first if the list has a similar row that the user has not seen. After a lost
 * response and a reload, for example, the restored form may contain a row that was already added.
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
  // Remember which rows existed before, so that the next call recognizes the new row as the user's own. Include the
  // rows that the user saw, because `before` may have only the newest rows.
  snapshot.ownRow = { before: [...(snapshot.data ?? []), ...idsOf(before.filter(isSimilar))], isSimilar }
  return reply
}

/**
 * Like `assertUnchanged`, for one row of a list. Call it before an approval, which sends only the row's id. `fields`
 * are the fields that matter for the decision. Other fields may change with every request.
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
