// The form in which a tool's sentences are written, and how an argument shows inside one.
import { asText } from '#base/values.ts'
import { type Language, pickByLanguage } from '#locale/language.ts'

export type ToolArguments = Record<string, unknown>
export type PlatformNamer = (id: string) => string

/** Each begins with a capital letter and has neither a final period nor an ellipsis. */
export type Translations = readonly [es: string, en: string, pt: string]

/** `platform` is the display name of the argument `plataforma`. */
export type Phrase = Translations | ((args: ToolArguments, platform: string) => Translations)

/** By tool name. A tool without `done` never shows as finished, or has a describer of its own. */
export type ToolPhrases = Record<string, { done?: Phrase; running: Phrase }>

/** `fallback` is for a sentence that would dangle when the call left the argument out. */
export const quoteArg = (value: unknown, fallback = '') => (value ? `“${value}”` : fallback)

export const plainArg = (value: unknown, fallback = '') => String(value ?? '') || fallback

export const plural = (count: unknown) => (count === 1 ? '' : 's')

export const pageHost = (value: unknown) => URL.parse(asText(value))?.hostname.replace(/^www\./, '') ?? ''

export function platformOf({ plataforma }: ToolArguments, platformName: PlatformNamer, language: Language): string {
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
  const words = typeof phrase === 'function' ? phrase(args, platformOf(args, platformName, language)) : phrase
  // An argument that is missing leaves its blank behind.
  return pickByLanguage(language, ...words)
    .replace(/ +/g, ' ')
    .trimEnd()
}
