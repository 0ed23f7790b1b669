// Converts typed texts and the cells of a file into the values that a row stores.
import { foldForSearch } from '#base/text.ts'
import type { ObjectValue } from '#core/api/objectRecords.ts'
import { parseTypedDate } from '#locale/formatDates.ts'
import { parseAmount } from '#locale/parseAmount.ts'
import type { Region } from '#locale/regions.ts'
import { validateTaxIdEntry } from '#widgets/objects/taxIds/validateTaxId.ts'
import { type Field, fieldsOf, findTable, type OwnTables, rowTitle, type Table, type Values } from './records.ts'

/**
 * The keys are folded, without accents or capitals, so 'Sí' and 'SI' both find true; a boolean
 * true arrives as the text 'true'.
 */
const YES_OR_NO = new Map([
  ['si', true],
  ['true', true],
  ['no', false],
  ['false', false],
])

/** Parses a number as it is written in `locale`, with any number of decimals. */
export function parseNumber(sent: unknown, locale: string): number | undefined {
  // A value that is already a number has no locale and is kept as it is.
  if (typeof sent === 'number') return sent
  const text = String(sent ?? '').trim()
  const decimalMark = (0.5).toLocaleString(locale).charAt(1)
  // Splits off three or more decimals, which an amount in cents cannot hold. With fewer, nothing
  // matches and parseAmount gets the whole text.
  const [, whole, decimals] = new RegExp(String.raw`^([^${decimalMark}]+)[${decimalMark}](\d{3,})$`).exec(text) ?? []
  const { cents } = parseAmount(whole ?? text, locale)
  // Before split-off decimals there must be a whole number: in '1.5,123' the first part gives 150
  // cents and is refused.
  if (cents === undefined || (decimals && cents % 100)) return undefined
  // The sign is taken from the text, because the whole part of '-0,125' is zero and would lose it.
  return decimals ? Number(`${text.startsWith('-') ? '-' : ''}${Math.abs(cents) / 100}.${decimals}`) : cents / 100
}

export const parseDay = (sent: unknown) => parseTypedDate(String(sent ?? ''))

/**
 * Returns undefined when the value is not valid for the field. The caller has already dealt with
 * empty values.
 */
function parseValue(ownTables: OwnTables, field: Field, sent: unknown, region: Region): ObjectValue | undefined {
  const text = String(sent).trim()
  const matchesText = (name: string) => foldForSearch(name) === foldForSearch(text)
  switch (field.tipo) {
    case 'monto':
    case 'numero':
      return parseNumber(sent, region.locale)
    case 'fecha':
      return parseDay(sent)
    case 'si_no':
      return YES_OR_NO.get(foldForSearch(text))
    case 'estado':
    case 'opcion':
      // Returns the option as the definition spells it, so 'ganado' is stored as 'Ganado'.
      return field.opciones?.find(matchesText)
    case 'relacion': {
      const table = findTable(ownTables, field.objetivo)
      // Accepts an id or a title. Removed rows cannot be chosen, and when titles repeat, the row
      // added first wins.
      return [...table.rows.values()].find(
        (row) => !row.removed && (row.id === text || matchesText(rowTitle(table, row))),
      )?.id
    }
    case 'cuit':
      return validateTaxIdEntry(region.codigo, text).valido ? text : undefined
    case 'email':
      return /^\S+@\S+\.\S+$/.test(text) ? text : undefined
    default:
      return text
  }
}

/**
 * Returns the values of the fields that were sent, or the first problem. `stored` has the values of an existing row.
 */
export function parseValues(
  ownTables: OwnTables,
  table: Table,
  sent: Record<string, unknown>,
  region: Region,
  stored: Values = {},
) {
  const values: Values = {}
  for (const field of fieldsOf(table).filter(({ formula }) => !formula)) {
    const { clave, nombre, requerido } = field
    if (Object.hasOwn(sent, clave)) {
      // Null means emptied and undefined means invalid, so an empty text clears the field without
      // being parsed.
      const value = String(sent[clave] ?? '').trim() ? parseValue(ownTables, field, sent[clave], region) : null
      if (value === undefined) return { problem: `"${sent[clave]}" no es un valor válido para ${nombre}.` }
      values[clave] = value
    }
    // Looks at the new value when one was sent, even null, and at the stored one otherwise.
    // Sending an empty name fails, but leaving the name out of a change does not.
    if (requerido && (clave in values ? values : stored)[clave] == null)
      return { problem: `Falta completar ${nombre}.` }
  }
  return { values }
}
