import { MISSING } from './formatNumbers.ts'
import { getLanguage, type Language, pickByLanguage, useLanguage } from './language.ts'

type TextRow = readonly [es: string, en: string, pt: string]
type Placeholders = Record<string, string | number>

export type TextArea<Key extends string = string, Phrase extends string = string> = {
  /** The product's shared vocabulary: an area that has these has all of them. */
  keys?: Record<Key, TextRow>
  /** Keys beyond that vocabulary. */
  own?: Record<Key, TextRow>
  /** Portuguese for the screens that write their Spanish and English in place, by the exact Spanish text. */
  phrases?: Record<Phrase, string>
}

const rows = new Map<string, TextRow>()
const phrases = new Map<string, string>()

/** Makes an area's texts known. They arrive with the first screen that imports the area, not with the portal. */
export function defineTexts<
  Shared extends string = never,
  Own extends string = never,
  Phrase extends string = never,
>(area: { keys?: Record<Shared, TextRow>; own?: Record<Own, TextRow>; phrases?: Record<Phrase, string> }) {
  for (const [key, row] of Object.entries<TextRow>({ ...area.keys, ...area.own })) rows.set(key, row)
  for (const [es, pt] of Object.entries<string>(area.phrases ?? {})) phrases.set(es, pt)
  return area as TextArea<Shared | Own, Phrase>
}

/** The key itself when no loaded area knows it. Screens use `useTexts`, which checks their keys. */
export function translate(key: string, code: string = getLanguage()): string {
  const row = rows.get(key)
  return row ? pickByLanguage(code, ...row) : key
}

/** For a key that ends in an id of the server's, which may be newer than our texts. */
export const translateIfKnown = (key: string, code?: string) => (rows.has(key) ? translate(key, code) : undefined)

export function translatePair(code: string, es: string, en: string): string {
  return pickByLanguage(code, es, en, phrases.get(es) ?? es)
}

/** What the server left out, whatever its type promised, must not read "undefined" or "NaN". */
const formatValue = (value: unknown) =>
  typeof value === 'string' || (typeof value === 'number' && Number.isFinite(value)) ? `${value}` : MISSING

/**
 * `{n}` is the value itself, `{n|bill|bills}` the word that agrees with it: the plural where no value is given, as in
 * a heading. One pass, so that braces or dollar signs inside a value stay what they are.
 */
function fillPlaceholders(text: string, values?: Placeholders): string {
  if (!values && !text.includes('|')) return text
  return text.replace(/\{(\w+)(?:\|([^|}]*)\|([^}]*))?\}/g, (whole, name: string, one?: string, many?: string) => {
    if (!values || !Object.hasOwn(values, name)) return many ?? whole
    const value = formatValue(values[name])
    return (value === '1' ? one : many) ?? value
  })
}

type AnyArea = { keys?: object; phrases?: object }
export type TextKey<Area> = Area extends AnyArea ? keyof NonNullable<Area['keys']> & string : never
type PhraseOf<Area> = Area extends AnyArea ? keyof NonNullable<Area['phrases']> & string : never

export type Translator<Area> = {
  (key: TextKey<Area>, values?: Placeholders): string
  pair(es: PhraseOf<Area>, en: string, values?: Placeholders): string
  pick<T>(es: T, en: T, pt: T): T
  language: Language
}

function createTranslator(language: Language): Translator<TextArea> {
  return Object.assign((key: string, values?: Placeholders) => fillPlaceholders(translate(key, language), values), {
    pair: (es: string, en: string, values?: Placeholders) => fillPlaceholders(translatePair(language, es, en), values),
    pick: <T>(es: T, en: T, pt: T) => pickByLanguage(language, es, en, pt),
    language,
  })
}

const TRANSLATORS = { es: createTranslator('es'), en: createTranslator('en'), pt: createTranslator('pt') }

/** Naming the areas is what loads them and types the keys; the translator is the same for a whole language. */
export function textsIn<Areas extends AnyArea[]>(language: Language, ..._areas: Areas): Translator<Areas[number]> {
  return TRANSLATORS[language]
}

/** `const t = useTexts(commonTexts, chatTexts)`, then `t('c.cerrar')` or `t('files.rows', { n })`. */
export function useTexts<Areas extends AnyArea[]>(...areas: Areas): Translator<Areas[number]> {
  return textsIn(useLanguage(), ...areas)
}
