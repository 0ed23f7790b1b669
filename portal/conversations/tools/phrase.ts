// How the sentences for tools are defined, and how they include the arguments of a call.
import { asText } from '#base/values.ts'
import { type Language, pickByLanguage } from '#locale/language.ts'

export type ToolArguments = Record<string, unknown>
export type PlatformNamer = (id: string) => string

/** A sentence in three languages. Begins with a capital letter, and has neither a final period nor an ellipsis. */
export type Translations = readonly [es: string, en: string, pt: string]

/**
 * A fixed sentence, or a function that creates the sentence from the call's arguments. `platform` is the display name
 * for the argument `plataforma`.
 */
export type Phrase = Translations | ((args: ToolArguments, platform: string) => Translations)

/**
 * The sentences by tool name. `done` is missing if the tool is never shown as finished, or if a describer creates the
 * sentence.
 */
export type ToolPhrases = Record<string, { done?: Phrase; running: Phrase }>

/** Puts an argument in quotation marks. Returns `fallback` if the argument is missing. */
export const quoteArg = (value: unknown, fallback = '') => (value ? `“${value}”` : fallback)

export const unquotedArg = (value: unknown, fallback = '') => String(value ?? '') || fallback

export const pluralSuffix = (count: unknown) => (count === 1 ? '' : 's')

export const pageHost = (value: unknown) => URL.parse(asText(value))?.hostname.replace(/^www\./, '') ?? ''

export function platformNameOf({ plataforma }: ToolArguments, platformName: PlatformNamer, language: Language): string {
  return plataforma
    ? platformName(String(plataforma))
    : pickByLanguage(language, 'una plataforma', 'a platform', 'uma plataforma')
}

export function renderPhrase(
  phrase: Phrase,
  args: ToolArguments,
  platformName: PlatformNamer,
  language: Language,
): string {
  const words = typeof phrase === 'function' ? phrase(args, platformNameOf(args, platformName, language)) : phrase
  // A missing argument leaves a double space, or a space at the end. Remove it.
  return pickByLanguage(language, ...words)
    .replace(/ +/g, ' ')
    .trimEnd()
}
