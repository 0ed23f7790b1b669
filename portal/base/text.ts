import { isRecord } from './values.ts'

const stripAccents = (text: string) => text.normalize('NFD').replace(/[\u0300-\u036f]/g, '')

/** Lower case without accents, so that "nacion" finds "Nación". */
export const foldForSearch = (text: string) => stripAccents(text).toLowerCase()

export function capitalize(text: string | null | undefined): string {
  const [first = '', ...rest] = (text ?? '').trim()
  return first.toUpperCase() + rest.join('')
}

/** Reduces a text to its words and numbers, without capitals and accents: "Pérez, José!" becomes "perez jose". */
export function searchWords(value: unknown): string {
  return foldForSearch(String(value ?? ''))
    .replace(/[^a-z0-9]+/g, ' ')
    .trim()
}

/**
 * Joins texts and prepares them for searching: without capitals and accents, and with normal spaces instead of the
 * no-break spaces in formatted amounts.
 */
export const toSearchText = (...fields: unknown[]) => foldForSearch(fields.join(' ')).replace(/\s+/g, ' ').trim()

const removeCuitDashes = (text: string) => text.replace(/\b(\d\d)-(\d{8})-(\d)\b/g, '$1$2$3')

/**
 * Returns whether `text` contains `wanted`. Both must come from `toSearchText`. A CUIT (tax number) is found with and
 * without dashes, because ARCA and the banks write it differently.
 */
export function matchesSearchText(text: string, wanted: string) {
  if (text.includes(wanted)) return true
  const digits = removeCuitDashes(wanted)
  return /^\d+$/.test(digits) && removeCuitDashes(text).includes(digits)
}

/** For the search box of a list: returns a function that checks whether a row's fields contain the typed text. */
export function createSearchMatcher(typed: string) {
  const wanted = toSearchText(typed)
  return (...fields: unknown[]) => !wanted || matchesSearchText(toSearchText(...fields), wanted)
}

/** Joins the values that are present: "PDF · 38 KB". */
export const joinWithDots = (...facts: unknown[]) => facts.filter((fact) => fact && !isRecord(fact)).join(' · ')

const MAX_NAMES = 3

/** Returns "Payway, Getnet, Fiserv +4". `total` may be larger than the number of given names. */
export function summarizeNames(names: string[], total = names.length): string {
  const named = names.slice(0, MAX_NAMES)
  return named.join(', ') + (total > named.length ? ` +${total - named.length}` : '')
}

/** Adds a full stop unless the text already ends with one, as in "S.A." */
export const addFullStop = (text: string) => (text.endsWith('.') ? text : `${text}.`)

/** Invisible characters that can reverse Latin text. Does not match the marks that a Hebrew or Arabic text needs. */
const REVERSING_CHARACTERS = /[\u202a-\u202e\u2066-\u2069]/g

/** Matches a gap in a text, including characters that are not spaces, but invisible. */
const GAPS = /[\s\u2800\ufff9-\ufffc\p{Default_Ignorable_Code_Point}]+/gu

/** Removes reversing characters, and replaces each gap in the text with what `shorten` returns for it. */
export const replaceGaps = (text: string, shorten: (gap: string) => string) =>
  text.replace(REVERSING_CHARACTERS, '').replace(GAPS, shorten)

/**
 * Removes reversing characters and empty lines, even lines of invisible characters. Use this for a text that somebody
 * else puts into the message field. Otherwise the user would see "the details, not the payment" and send "the payment,
 * not the details", or would send an order that is hidden below the visible lines.
 *
 * Also replaces `\r` with `\n`, as the message field does. Otherwise the text in the field would look like the user's own.
 */
export const removeEmptyLines = (text: string) =>
  replaceGaps(text, (gap) => (gap.length >= 10 || /\r|\n.*\n/s.test(gap) ? '\n' : gap))

/** A person's initials: the first letters of the first two words. */
export const initialsOf = (name: string) =>
  name
    .trim()
    .split(/\s+/, 2)
    .map(([first]) => first)
    .join('')
    .toUpperCase()

export const digitsOf = (text: string) => text.replace(/\D/g, '')
