import { MISSING } from './formatNumbers.ts'
import { getLanguage, type Language, pickByLanguage, useLanguage } from './language.ts'

type TranslatedText = readonly [es: string, en: string, pt: string]
type Placeholders = Record<string, string | number>

export type AreaTexts<Key extends string = string, Phrase extends string = string> = {
  /**
   * Keys that `tests/fixtures/text-keys.json` contains. If the portal defines one key of a prefix, such as `nav.`, it
   * must define all keys of that prefix.
   */
  keys?: Record<Key, TranslatedText>
  /** Keys that `tests/fixtures/text-keys.json` does not contain. */
  own?: Record<Key, TranslatedText>
  /** Portuguese translations of Spanish texts. For screens whose code contains the Spanish and English texts. */
  phrases?: Record<Phrase, string>
}

const translationsByKey = new Map<string, TranslatedText>()
const phrases = new Map<string, string>()

/** Registers the texts of an area. They are downloaded with the first screen that imports the area. */
export function defineTexts<
  Shared extends string = never,
  Own extends string = never,
  Phrase extends string = never,
>(area: {
  keys?: Record<Shared, TranslatedText>
  own?: Record<Own, TranslatedText>
  phrases?: Record<Phrase, string>
}) {
  for (const [key, row] of Object.entries<TranslatedText>({ ...area.keys, ...area.own }))
    translationsByKey.set(key, row)
  for (const [es, pt] of Object.entries<string>(area.phrases ?? {})) phrases.set(es, pt)
  return area as AreaTexts<Shared | Own, Phrase>
}

/**
 * Translates a text key. Returns the key itself if its texts are not loaded. Screens use `useTexts`, which checks the
 * keys.
 */
export function translate(key: string, code: string = getLanguage()): string {
  const row = translationsByKey.get(key)
  return row ? pickByLanguage(code, ...row) : key
}

/**
 * Translates a key that ends in an id from the server. Returns undefined if the server is newer and our texts lack the
 * key.
 */
export const translateIfKnown = (key: string, code?: string) =>
  translationsByKey.has(key) ? translate(key, code) : undefined

export function translatePair(code: string, es: string, en: string): string {
  return pickByLanguage(code, es, en, phrases.get(es) ?? es)
}

/** Formats a value for a text. If the server has omitted the value, returns a dash, and not "undefined" or "NaN". */
const formatPlaceholderValue = (value: unknown) =>
  typeof value === 'string' || (typeof value === 'number' && Number.isFinite(value)) ? `${value}` : MISSING

/**
 * Replaces `{n}` by the value of `n`, and `{n|bill|bills}` by the singular or plural. Without a value, uses the plural,
 * as in a heading. Braces and dollar signs in a value stay unchanged.
 */
function fillPlaceholders(text: string, values?: Placeholders): string {
  if (!values && !text.includes('|')) return text
  return text.replace(
    /\{(\w+)(?:\|([^|}]*)\|([^}]*))?\}/g,
    (placeholder, name: string, singular?: string, plural?: string) => {
      if (!values || !Object.hasOwn(values, name)) return plural ?? placeholder
      const value = formatPlaceholderValue(values[name])
      return (value === '1' ? singular : plural) ?? value
    },
  )
}

type AnyAreaTexts = { keys?: object; phrases?: object }
export type TextKey<Area> = Area extends AnyAreaTexts ? keyof NonNullable<Area['keys']> & string : never
type PhraseOf<Area> = Area extends AnyAreaTexts ? keyof NonNullable<Area['phrases']> & string : never

export type Translator<Area> = {
  (key: TextKey<Area>, values?: Placeholders): string
  pair(es: PhraseOf<Area>, en: string, values?: Placeholders): string
  pick<T>(es: T, en: T, pt: T): T
  language: Language
}

function createTranslator(language: Language): Translator<AreaTexts> {
  return Object.assign((key: string, values?: Placeholders) => fillPlaceholders(translate(key, language), values), {
    pair: (es: string, en: string, values?: Placeholders) => fillPlaceholders(translatePair(language, es, en), values),
    pick: <T>(es: T, en: T, pt: T) => pickByLanguage(language, es, en, pt),
    language,
  })
}

const TRANSLATORS = { es: createTranslator('es'), en: createTranslator('en'), pt: createTranslator('pt') }

/**
 * Returns the function that translates text keys into a language. Pass the areas that contain the keys: importing them
 * loads their texts, and the compiler checks the keys.
 */
export function textsIn<Areas extends AnyAreaTexts[]>(language: Language, ..._areas: Areas): Translator<Areas[number]> {
  return TRANSLATORS[language]
}

/** `const t = useTexts(commonTexts, chatTexts)`, then `t('c.cerrar')` or `t('files.rows', { n })`. */
export function useTexts<Areas extends AnyAreaTexts[]>(...areas: Areas): Translator<Areas[number]> {
  return textsIn(useLanguage(), ...areas)
}
