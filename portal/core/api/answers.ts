// What an answer must be to count as data. Each check gives that data, or undefined for any other answer.
import { asNumber, asRecord, isRecord } from '#base/values.ts'
import { UnexpectedAnswer } from './errors.ts'

export type AnswerCheck<Data> = (answer: unknown) => Data | undefined

/** An answer of another shape is as good as none. A write may be answered with nothing at all: for a read, that is no data. */
export function dataIn<Data>(answer: unknown, check: AnswerCheck<Data>, isWrite = false): Data {
  const data = check(isWrite ? (answer ?? {}) : answer)
  if (data === undefined) throw new UnexpectedAnswer(answer)
  return data
}

const KINDS = {
  list: (value: unknown) => Array.isArray(value),
  rows: (value: unknown): boolean => Array.isArray(value) && value.every(isRecord),
  /** They may be left out. Anything else in their place is none of them. */
  maybeRows: (value: unknown) => value === undefined || KINDS.rows(value),
  record: isRecord,
  /** What a write has made is never empty. */
  made: (value: unknown) => isRecord(value) && Object.keys(value).length > 0,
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
export const rows = <Row>(answer: unknown) => (KINDS.rows(answer) ? (answer as Row[]) : undefined)

/** A list of names, which is better read without a bad row than not at all. */
export const names = <Row>(answer: unknown) => (Array.isArray(answer) ? (answer.filter(isRecord) as Row[]) : undefined)

/** The server may leave out a list that has nothing in it, but an error is no empty list. */
export const listIn =
  <Row>(field: string): AnswerCheck<Row[]> =>
  (answer) =>
    isRecord(answer) ? rows(answer[field] ?? (answer.error ? undefined : [])) : undefined

export const recordIn =
  <Found>(field: string): AnswerCheck<Found> =>
  (answer) => {
    const found = asRecord(answer)[field]
    return KINDS.made(found) ? (found as Found) : undefined
  }

/** The whole answer, when it has these fields: `replyWith<Result>({ creados: 'number' })`. An empty one is none. */
export const replyWith =
  <Reply>(fields: Fields<Reply>): AnswerCheck<Reply> =>
  (answer) => {
    const reply = asRecord(answer)
    const isWhole = Object.entries(fields).every(([field, kind]) => KINDS[kind as keyof typeof KINDS](reply[field]))
    return isWhole && KINDS.made(answer) ? (answer as Reply) : undefined
  }

/** It made a record, whose id somebody reads. */
export const madeRecord = <Made>(answer: unknown) => (asRecord(answer).id ? (answer as Made) : undefined)

/** A record that may lack every field, and so be empty. */
export const anyRecord = <Reply>(answer: unknown) => (isRecord(answer) ? (answer as Reply) : undefined)

/** For a record that there may not be. */
export const orNone =
  <Reply>(check: AnswerCheck<Reply>): AnswerCheck<Reply | null> =>
  (answer) =>
    answer === null ? null : check(answer)

/** For an answer that nobody reads. */
export const anyReply: AnswerCheck<unknown> = (answer) => answer
