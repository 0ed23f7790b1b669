// Pages for visitors without an account use the language of their link, whatever the portal's language is.
import { REGIONS, regionByCode } from '#locale/regions.ts'
import { queryString } from '../api/path.ts'

/** `ar` is Argentine Spanish, with voseo; `es` is neutral Spanish. */
export const PAGE_LANGUAGES = ['ar', 'es', 'pt', 'en'] as const
export type PageLanguage = (typeof PAGE_LANGUAGES)[number]

export const PAGE_LOCALES: Record<PageLanguage, string> = { ar: 'es-AR', es: 'es-419', pt: 'pt-BR', en: 'en' }

const SIGNUP_COUNTRY_BY_LOCALE: Record<string, string> = {
  'es-AR': 'AR',
  'es-CL': 'CL',
  'es-UY': 'UY',
  'es-MX': 'MX',
  'es-CO': 'CO',
  'pt-BR': 'BR',
  en: 'US',
}

const isBrowserLanguage = (language: string) => navigator.language.toLowerCase().startsWith(language)
const toKnownCountryCode = (code?: string | null) =>
  REGIONS.find(({ codigo }) => codigo === code?.toUpperCase())?.codigo

const asPortugueseOrEnglish = (code?: string | null) => (code === 'pt' || code === 'en' ? code : undefined)

export function signupLanguage(query: URLSearchParams, fallback = 'es'): PageLanguage {
  const requested = PAGE_LANGUAGES.find((language) => language === query.get('idioma'))
  if (requested) return requested
  const country = query.get('pais')
  if (country)
    return asPortugueseOrEnglish(regionByCode(country).idioma) ?? (country.toUpperCase() === 'AR' ? 'ar' : 'es')
  return isBrowserLanguage('pt') ? 'pt' : (asPortugueseOrEnglish(fallback) ?? 'ar')
}

function findCountryOfTimeZone(): string | undefined {
  // Compare only the city, because browsers use an older name for some zones, such as `America/Buenos_Aires`.
  const city = Intl.DateTimeFormat().resolvedOptions().timeZone.split('/').at(-1)
  return REGIONS.find(({ zona }) => zona.endsWith(`/${city}`))?.codigo
}

export function signupCountry(query: URLSearchParams): string {
  const languageCountry = toKnownCountryCode(navigator.language.split('-')[1])
  const named =
    toKnownCountryCode(query.get('pais')) ??
    // Browsers in every country use `en-US`, so prefer the country of the time zone to the US. The language `es-419` of
    // many browsers in Latin America names no country.
    (languageCountry === 'US' ? undefined : languageCountry) ??
    findCountryOfTimeZone() ??
    languageCountry
  if (named) return named
  if (isBrowserLanguage('pt')) return 'BR'
  return isBrowserLanguage('en') ? 'US' : 'AR'
}

export function countryName(code: string, language: PageLanguage): string {
  try {
    return new Intl.DisplayNames(language === 'ar' ? 'es' : language, { type: 'region' }).of(code) ?? code
  } catch {
    return regionByCode(code).nombre
  }
}

export function pageLanguage(locale?: string | null): PageLanguage {
  return locale ? (PAGE_LANGUAGES.find((language) => PAGE_LOCALES[language] === locale) ?? 'es') : 'ar'
}

export function signupUrl(locale?: string | null, base = ''): string {
  const pais = SIGNUP_COUNTRY_BY_LOCALE[locale || 'es-AR']
  return `${base}/signup${queryString({ pais, idioma: pageLanguage(locale) })}`
}

export function accessRequestUrl(locale?: string | null, base = ''): string {
  const language = pageLanguage(locale)
  return `${base}/solicitar-acceso${queryString({ idioma: language !== 'ar' && language })}`
}

export const emailVerificationUrl = (language?: string | null) =>
  `/verify-email${queryString({ idioma: asPortugueseOrEnglish(language) })}`
