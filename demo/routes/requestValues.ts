// Functions that check one value of a request. Each returns the value, or responds with an error text that the screen
// can show.
import { asNumber, asRecord, asText, parseJson } from '#base/values.ts'
import { isValidDay } from '#locale/calendar.ts'
import { type DemoContext, rejectRequest } from '../demo.ts'

/** Returns the fields of the request's body, or none if it is not a JSON object. */
export const parseBody = async (c: DemoContext) => asRecord(parseJson(await c.req.text()))

/** Returns a number, or NaN for anything else, which the actions reject. */
export const numberOrNaN = (sent: unknown) => asNumber(sent) ?? Number.NaN

export const requireInteger = (sent: unknown, least: number, most: number, refusal: string) =>
  Number.isSafeInteger(sent) && least <= Number(sent) && Number(sent) <= most
    ? Number(sent)
    : rejectRequest(400, refusal)

export const requirePositiveCents = (sent: unknown) =>
  numberOrNaN(sent) > 0 ? numberOrNaN(sent) : rejectRequest(400, 'El importe tiene que ser mayor que cero.')

export const requireDay = (sent: unknown) =>
  isValidDay(asText(sent)) ? asText(sent) : rejectRequest(400, 'La fecha no es válida.')

export const requireMonth = (month: string, refusal = 'Ese mes no existe.') =>
  isValidDay(`${month}-01`) ? month : rejectRequest(400, refusal)

/** Returns the value if it is in the list. */
export const requireOneOf = <Word extends string>(words: readonly Word[], sent: unknown, refusal: string) =>
  words.find((word) => word === sent) ?? rejectRequest(400, refusal)

/** Returns the value if it is a key of the table. */
export const requireKeyOf = <Table extends object>(table: Table, sent: unknown, refusal: string) =>
  requireOneOf(Object.keys(table), sent, refusal) as keyof Table

/** Returns the record with this id. `what` completes the error text: 'ese cliente'. */
export const findById = <Found extends { id: unknown }>(records: readonly Found[], id: unknown, what: string) =>
  records.find((record) => record.id === id) ?? rejectRequest(404, `No encontramos ${what}.`)
