// What an answer must be to count as data. Each check gives that data, or undefined for any other answer.
import { asNumber, asRecord, isRecord } from '#base/values.ts'
import { UnexpectedResponse } from './errors.ts'

export type ResponseCheck<Data> = (response: unknown) => Data | undefined

/** An answer of another shape is as good as none. A write may be answered with nothing at all: for a read, that is no data. */
export function parseResponse<Data>(response: unknown, check: ResponseCheck<Data>, isWrite = false): Data {
  const data = check(isWrite ? (response ?? {}) : response)
  if (data === undefined) throw new UnexpectedResponse(response)
  return data
}

const KINDS = {
  list: (value: unknown) => Array.isArray(value),
  rows: (value: unknown): boolean => Array.isArray(value) && value.every(isRecord),
  /** They may be left out. Anything else in their place is none of them. */
  optionalRows: (value: unknown) => value === undefined || KINDS.rows(value),
  record: isRecord,
  /** What a write has made is never empty. */
  nonEmptyRecord: (value: unknown) => isRecord(value) && Object.keys(value).length > 0,
  number: (value: unknown) => asNumber(value) !== undefined,
  text: (value: unknown) => typeof value === 'string',
}

/** Records may also be a mere `list`, where whoever reads them checks each. */
type KindOf<Entry> = Entry extends readonly unknown[] ? 'list' : Entry extends object ? 'rows' | 'list' : 'list'

/** What a screen walks through must be there: each list that `Reply` promises is named, and nobody can forget one. */
type ListFields<Reply> = {
  [Field in keyof Reply as undefined extends Reply[Field]
    ? never
    : Reply[Field] extends readonly unknown[]
      ? Field
      : never]: Reply[Field] extends readonly (infer Entry)[] ? KindOf<Entry> : never
}
type Fields<Reply> = ListFields<Reply> & { [Field in keyof Reply]?: keyof typeof KINDS }

/** A list of records. With amounts it fails whole, since a total without a row is wrong. */
export const rows = <Row>(response: unknown) => (KINDS.rows(response) ? (response as Row[]) : undefined)

/** A list of names, which is better read without a bad row than not at all. */
export const validRows = <Row>(response: unknown) =>
  Array.isArray(response) ? (response.filter(isRecord) as Row[]) : undefined

/** The server may leave out a list that has nothing in it, but an error is no empty list. */
export const listIn =
  <Row>(field: string): ResponseCheck<Row[]> =>
  (response) =>
    isRecord(response) ? rows(response[field] ?? (response.error ? undefined : [])) : undefined

export const recordIn =
  <Found>(field: string): ResponseCheck<Found> =>
  (response) => {
    const found = asRecord(response)[field]
    return KINDS.nonEmptyRecord(found) ? (found as Found) : undefined
  }

/** The whole answer, when it has these fields: `responseWith<Result>({ creados: 'number' })`. An empty one is none. */
export const responseWith =
  <Reply>(fields: Fields<Reply>): ResponseCheck<Reply> =>
  (response) => {
    const reply = asRecord(response)
    const isWhole = Object.entries(fields).every(([field, kind]) => KINDS[kind as keyof typeof KINDS](reply[field]))
    return isWhole && KINDS.nonEmptyRecord(response) ? (response as Reply) : undefined
  }

/** It made a record, whose id somebody reads. */
export const createdRecord = <Made>(response: unknown) => (asRecord(response).id ? (response as Made) : undefined)

/** A record that may lack every field, and so be empty. */
export const anyRecord = <Reply>(response: unknown) => (isRecord(response) ? (response as Reply) : undefined)

/** For a record that there may not be. */
export const orNull =
  <Reply>(check: ResponseCheck<Reply>): ResponseCheck<Reply | null> =>
  (response) =>
    response === null ? null : check(response)

/** For an answer that nobody reads. */
export const anyResponse: ResponseCheck<unknown> = (response) => response
