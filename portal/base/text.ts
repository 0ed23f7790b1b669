import { isRecord } from './values.ts'

/** Lower case without accents, so that "nacion" finds "Nación". */
export function foldText(text: string): string {
  return text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
}

export function capitalize(text: string | null | undefined): string {
  const [first = '', ...rest] = (text ?? '').trim()
  return first.toUpperCase() + rest.join('')
}

/** Only the words and numbers of a text, folded: "Pérez, José!" gives "perez jose". */
export function searchWords(value: unknown): string {
  return foldText(String(value ?? ''))
    .replace(/[^a-z0-9]+/g, ' ')
    .trim()
}

/** Ready for a search: accents, capitals and the no-break space of a formatted amount, which nobody types, do not count. */
export const searchText = (...fields: unknown[]) => foldText(fields.join(' ')).replace(/\s+/g, ' ').trim()

const joinCuits = (text: string) => text.replace(/\b(\d\d)-(\d{8})-(\d)\b/g, '$1$2$3')

/** Both texts from `searchText`. A CUIT is found with its dashes and without, as ARCA and the banks write it. */
export function holdsText(text: string, wanted: string) {
  if (text.includes(wanted)) return true
  const digits = joinCuits(wanted)
  return /^\d+$/.test(digits) && joinCuits(text).includes(digits)
}

/** For the search box of a list: whether a row's fields hold what was typed. */
export function finderOf(typed: string) {
  const wanted = searchText(typed)
  return (...fields: unknown[]) => !wanted || holdsText(searchText(...fields), wanted)
}

/** The facts that are there, on one line: "PDF · 38 KB". */
export const joinFacts = (...facts: unknown[]) => facts.filter((fact) => fact && !isRecord(fact)).join(' · ')

const NAMED = 3

/** "Payway, Getnet, Fiserv +4". The `total` may count more than the given names. */
export function firstNames(names: string[], total = names.length): string {
  const named = names.slice(0, NAMED)
  return named.join(', ') + (total > named.length ? ` +${total - named.length}` : '')
}

/** Ends a sentence whose last word may bring a point of its own: "S.A." */
export const endSentence = (text: string) => (text.endsWith('.') ? text : `${text}.`)

/** Of a person: the first letters of the first two words. */
export const initialsOf = (name: string) =>
  name
    .trim()
    .split(/\s+/, 2)
    .map(([first]) => first)
    .join('')
    .toUpperCase()

export const digitsOf = (text: string) => text.replace(/\D/g, '')
