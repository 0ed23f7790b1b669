// What an answer must hold to count as data. Each check gives that data, or undefined for any other answer.
import { asNumber, isRecord } from '#base/values.ts'

export type AnswerCheck<Data> = (reply: Record<string, unknown>) => Data | undefined

const KINDS = {
  list: (value: unknown) => Array.isArray(value),
  record: isRecord,
  number: (value: unknown) => asNumber(value) !== undefined,
  text: (value: unknown) => typeof value === 'string',
}

export const listIn =
  <Row>(field: string): AnswerCheck<Row[]> =>
  ({ [field]: rows }) =>
    Array.isArray(rows) && rows.every(isRecord) ? (rows as Row[]) : undefined

export const recordIn =
  <Found>(field: string): AnswerCheck<Found> =>
  ({ [field]: found }) =>
    isRecord(found) ? (found as Found) : undefined

/** The whole answer, when it has these fields: `replyWith<Result>({ creados: 'number' })`. */
export const replyWith =
  <Reply>(fields: Partial<Record<keyof Reply, keyof typeof KINDS>>): AnswerCheck<Reply> =>
  (reply) =>
    Object.entries(fields).every(([field, kind]) => KINDS[kind as keyof typeof KINDS](reply[field]))
      ? (reply as Reply)
      : undefined

/** For a write whose answer nobody reads. */
export const anyReply: AnswerCheck<unknown> = (reply) => reply
