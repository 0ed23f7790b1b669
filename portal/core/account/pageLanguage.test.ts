import { expect, test, vi } from 'vitest'
import { accessRequestUrl, signupCountry, signupLanguage, signupUrl } from './pageLanguage.ts'

test.each([
  // query, browser's language, portal's language, the expected language and country of the page, and the time zone
  ['idioma=en&pais=AR', 'pt-BR', 'es', 'en', 'AR'],
  ['idioma=fr&pais=br', 'es-AR', 'es', 'pt', 'BR'],
  ['pais=ca', 'es-AR', 'es', 'en', 'CA'],
  ['pais=uy', 'es-AR', 'en', 'es', 'UY'],
  ['pais=ar', 'en-US', 'en', 'ar', 'AR'],
  ['pais=de', 'en-GB', 'en', 'es', 'US'],
  ['', 'pt-PT', 'en', 'pt', 'BR'],
  ['', 'en-US', 'en', 'en', 'US'],
  ['', 'en-US', undefined, 'ar', 'US'],
  ['', 'es-US', 'es', 'ar', 'US'],
  ['', 'es-CL', 'es', 'ar', 'CL'],
  ['', 'es-419', 'es', 'ar', 'AR'],
  ['', 'es-419', 'es', 'ar', 'CO', 'America/Bogota'],
  ['', 'en-US', 'es', 'ar', 'AR', 'America/Buenos_Aires'],
])(
  '?%s in a browser in %s (portal in %s) gives the language %s and the country %s',
  (search, browser, fallback, language, country, timeZone = 'UTC') => {
    vi.stubGlobal('navigator', { language: browser })
    vi.stubGlobal('Intl', { DateTimeFormat: () => ({ resolvedOptions: () => ({ timeZone }) }) })
    const query = new URLSearchParams(search)
    expect([signupLanguage(query, fallback), signupCountry(query)]).toEqual([language, country])
  },
)

test.each([
  [undefined, '/signup?pais=AR&idioma=ar', '/solicitar-acceso'],
  ['es-419', '/signup?idioma=es', '/solicitar-acceso?idioma=es'],
  ['es-MX', '/signup?pais=MX&idioma=es', '/solicitar-acceso?idioma=es'],
  ['pt-BR', '/signup?pais=BR&idioma=pt', '/solicitar-acceso?idioma=pt'],
])('the sign-up links of a page in %s', (locale, signup, accessRequest) => {
  expect([signupUrl(locale), accessRequestUrl(locale)]).toEqual([signup, accessRequest])
})
