// What an answer must be to count as data. Each check gives that data, or undefined for any other answer.
import { asNumber, asRecord, isRecord } from '#base/values.ts'

export type AnswerCheck<Data> = (answer: unknown) => Data | undefined

const KINDS = {
  list: (value: unknown) => Array.isArray(value),
  /** A list of records. With amounts it fails whole, since a total without a row is wrong. */
  rows: (value: unknown) => Array.isArray(value) && value.every(isRecord),
  record: isRecord,
  number: (value: unknown) => asNumber(value) !== undefined,
  text: (value: unknown) => typeof value === 'string',
}

const fieldOf =
  <Found>(kind: keyof typeof KINDS) =>
  (field: string): AnswerCheck<Found> =>
  (answer) => {
    const found = asRecord(answer)[field]
    return KINDS[kind](found) ? (found as Found) : undefined
  }

export const listIn: <Row>(field: string) => AnswerCheck<Row[]> = fieldOf('rows')
export const recordIn: <Found>(field: string) => AnswerCheck<Found> = fieldOf('record')

/** The whole answer, when it has these fields: `replyWith<Result>({ creados: 'number' })`. */
export const replyWith =
  <Reply>(fields: Partial<Record<keyof Reply, keyof typeof KINDS>>): AnswerCheck<Reply> =>
  (answer) =>
    Object.entries(fields).every(([field, kind]) => KINDS[kind as keyof typeof KINDS](asRecord(answer)[field]))
      ? (answer as Reply)
      : undefined

/** For a write whose answer nobody reads. */
export const anyReply: AnswerCheck<unknown> = (answer) => answer
