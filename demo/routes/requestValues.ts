// Functions that check one value of a request. Each returns the value, or responds with an error text that the screen
// can show.
import { asNumber, asRecord, asText, parseJson } from '#base/values.ts'
import { isValidDay } from '#locale/calendar.ts'
import { type DemoContext, rejectRequest } from '../demo.ts'

/** Returns the fields of the request's body, or none if it is not a JSON object. */
export const parseBody = async (c: DemoContext) => asRecord(parseJson(await c.req.text()))

const MAX_NAME_LENGTH = 200

/**
 * Returns the name of a supplier or customer on one line, shortened. Otherwise it could add lines to an approval, such
 * as another amount, and push the real one out of sight.
 */
export const parseName = (value: unknown) => asText(value).replace(/\s+/g, ' ').trim().slice(0, MAX_NAME_LENGTH)

/** Returns a number, or NaN for any other value. The actions reject NaN. */
export const numberOrNaN = (value: unknown) => asNumber(value) ?? Number.NaN

export const requireInteger = (value: unknown, min: number, max: number, message: string) =>
  Number.isSafeInteger(value) && min <= Number(value) && Number(value) <= max
    ? Number(value)
    : rejectRequest(400, message)

export const requirePositiveCents = (value: unknown) =>
  numberOrNaN(value) > 0 ? numberOrNaN(value) : rejectRequest(400, 'El importe tiene que ser mayor que cero.')

export const requireDay = (value: unknown) =>
  isValidDay(asText(value)) ? asText(value) : rejectRequest(400, 'La fecha no es válida.')

export const requireMonth = (month: string, message = 'Ese mes no existe.') =>
  isValidDay(`${month}-01`) ? month : rejectRequest(400, message)

/** Returns the value if it is in the list. */
export const requireOneOf = <Word extends string>(allowed: readonly Word[], value: unknown, message: string) =>
  allowed.find((word) => word === value) ?? rejectRequest(400, message)

/** Returns the value if it is a key of the table. */
export const requireKeyOf = <Table extends object>(table: Table, value: unknown, message: string) =>
  requireOneOf(Object.keys(table), value, message) as keyof Table

/** Returns the record with this id. `what` completes the error text: 'ese cliente'. */
export const findById = <Found extends { id: unknown }>(records: readonly Found[], id: unknown, what: string) =>
  records.find((record) => record.id === id) ?? rejectRequest(404, `No encontramos ${what}.`)
