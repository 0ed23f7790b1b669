import { MISSING } from './formatNumbers.ts'
import { getLanguage, type Language, pickByLanguage, useLanguage } from './language.ts'

type TextRow = readonly [es: string, en: string, pt: string]
type Placeholders = Record<string, string | number>

export type TextArea<Key extends string = string, Phrase extends string = string> = {
  /** Keys of the list `tests/fixtures/text-keys.json`. An area with one key of a prefix must have all of them. */
  keys?: Record<Key, TextRow>
  /** Keys that are not in that list. */
  own?: Record<Key, TextRow>
  /**
   * Portuguese translations, by the exact Spanish text, for screens that contain their Spanish and English texts
   * themselves.
   */
  phrases?: Record<Phrase, string>
}

const rows = new Map<string, TextRow>()
const phrases = new Map<string, string>()

/**
 * Registers the texts of an area. They are downloaded with the first screen that imports the area, not with the portal.
 */
export function defineTexts<
  Shared extends string = never,
  Own extends string = never,
  Phrase extends string = never,
>(area: { keys?: Record<Shared, TextRow>; own?: Record<Own, TextRow>; phrases?: Record<Phrase, string> }) {
  for (const [key, row] of Object.entries<TextRow>({ ...area.keys, ...area.own })) rows.set(key, row)
  for (const [es, pt] of Object.entries<string>(area.phrases ?? {})) phrases.set(es, pt)
  return area as TextArea<Shared | Own, Phrase>
}

/** Returns the key itself if no loaded area contains it. Screens use `useTexts`, which checks their keys. */
export function translate(key: string, code: string = getLanguage()): string {
  const row = rows.get(key)
  return row ? pickByLanguage(code, ...row) : key
}

/** Translates a key that ends in an id from the server. Undefined if the server is newer and our texts lack the key. */
export const translateIfKnown = (key: string, code?: string) => (rows.has(key) ? translate(key, code) : undefined)

export function translatePair(code: string, es: string, en: string): string {
  return pickByLanguage(code, es, en, phrases.get(es) ?? es)
}

/** If the server has omitted a value despite its type, the user must not read "undefined" or "NaN". */
const formatValue = (value: unknown) =>
  typeof value === 'string' || (typeof value === 'number' && Number.isFinite(value)) ? `${value}` : MISSING

/**
 * Replaces `{n}` by the value, and `{n|bill|bills}` by the word that agrees with it. Without a value this is the
 * plural, as in a heading. Everything is replaced in one pass, so that braces or dollar signs in a value stay
 * unchanged.
 */
function fillPlaceholders(text: string, values?: Placeholders): string {
  if (!values && !text.includes('|')) return text
  return text.replace(
    /\{(\w+)(?:\|([^|}]*)\|([^}]*))?\}/g,
    (placeholder, name: string, singular?: string, plural?: string) => {
      if (!values || !Object.hasOwn(values, name)) return plural ?? placeholder
      const value = formatValue(values[name])
      return (value === '1' ? singular : plural) ?? value
    },
  )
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

/**
 * Returns the translator of a language. The areas are not used here: importing them loads their texts, and passing them
 * lets the compiler check the keys.
 */
export function textsIn<Areas extends AnyArea[]>(language: Language, ..._areas: Areas): Translator<Areas[number]> {
  return TRANSLATORS[language]
}

/** `const t = useTexts(commonTexts, chatTexts)`, then `t('c.cerrar')` or `t('files.rows', { n })`. */
export function useTexts<Areas extends AnyArea[]>(...areas: Areas): Translator<Areas[number]> {
  return textsIn(useLanguage(), ...areas)
}
