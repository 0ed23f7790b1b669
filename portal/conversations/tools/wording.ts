// The form in which a tool's sentences are written, and how an argument shows inside one.
import { asText } from '#base/values.ts'
import { type Language, pickByLanguage } from '#locale/language.ts'

export type ToolArguments = Record<string, unknown>
export type PlatformNamer = (id: string) => string

/** Each begins with a capital letter and has neither a final period nor an ellipsis. */
export type Translations = readonly [es: string, en: string, pt: string]

/** `platform` is the display name of the argument `plataforma`. */
export type Wording = Translations | ((args: ToolArguments, platform: string) => Translations)

/** By tool name. A tool without `done` never shows as finished, or has a describer of its own. */
export type ToolPhrases = Record<string, { done?: Wording; running: Wording }>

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
  wording: Wording,
  args: ToolArguments,
  platformName: PlatformNamer,
  language: Language,
): string {
  const words = typeof wording === 'function' ? wording(args, platformOf(args, platformName, language)) : wording
  // An argument that is missing leaves its blank behind.
  return pickByLanguage(language, ...words)
    .replace(/ +/g, ' ')
    .trimEnd()
}
