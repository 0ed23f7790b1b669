/*
 * Holds the regions the portal knows, with their currency, locale, time zone and tax terms, and
 * answers which region applies now. The current region comes from a provider function kept in
 * module state; setRegionProvider installs it and currentRegion asks it on each call. Argentina is
 * the fallback throughout: for an unknown code, for a provider that is unset or returns nothing,
 * and for one that throws. Region data from elsewhere can go through replaceInvalidRegionValues,
 * which repairs the two values that number formatting depends on.
 */
import { asText } from '#base/values.ts'

/**
 * moneda is a three-letter currency code, locale a language tag such as "es-AR", and zona an IANA
 * time zone name. idFiscal and autoridad are the names of the tax identifier and the tax agency,
 * not a company's own number.
 */
export type Region = {
  codigo: string
  nombre: string
  moneda: string
  locale: string
  zona: string
  idioma: string
  idFiscal: string
  autoridad: string
}

/**
 * The arguments are all strings and positional, so the compiler does not notice two that are
 * swapped. idioma is not among them because it is derived from the locale.
 */
function createRegion(
  codigo: string,
  nombre: string,
  moneda: string,
  locale: string,
  zona: string,
  idFiscal: string,
  autoridad: string,
): Region {
  // The first two characters are the language, "pt-BR" giving "pt". This relies on locales that
  // start with a two-letter language code.
  return { codigo, nombre, moneda, locale, zona, idioma: locale.slice(0, 2), idFiscal, autoridad }
}

/**
 * Kept as a constant of its own because it is both the first entry of REGIONS and the fallback of
 * the functions below.
 */
const ARGENTINA = createRegion('AR', 'Argentina', 'ARS', 'es-AR', 'America/Argentina/Buenos_Aires', 'CUIT', 'ARCA')

/**
 * codigo must be unique and in upper case, since regionByCode compares it with an upper-cased
 * input and takes the first match. Other fields do repeat: Ecuador and the United States share
 * USD, and Chile and Uruguay share RUT, so they cannot identify a region.
 */
export const REGIONS: readonly Region[] = [
  ARGENTINA,
  createRegion('MX', 'México', 'MXN', 'es-MX', 'America/Mexico_City', 'RFC', 'SAT'),
  createRegion('CO', 'Colombia', 'COP', 'es-CO', 'America/Bogota', 'NIT', 'DIAN'),
  createRegion('BR', 'Brasil', 'BRL', 'pt-BR', 'America/Sao_Paulo', 'CNPJ', 'Receita Federal'),
  createRegion('CL', 'Chile', 'CLP', 'es-CL', 'America/Santiago', 'RUT', 'SII'),
  createRegion('PE', 'Perú', 'PEN', 'es-PE', 'America/Lima', 'RUC', 'SUNAT'),
  createRegion('UY', 'Uruguay', 'UYU', 'es-UY', 'America/Montevideo', 'RUT', 'DGI'),
  createRegion('PY', 'Paraguay', 'PYG', 'es-PY', 'America/Asuncion', 'RUC', 'DNIT'),
  createRegion('BO', 'Bolivia', 'BOB', 'es-BO', 'America/La_Paz', 'NIT', 'SIN'),
  createRegion('EC', 'Ecuador', 'USD', 'es-EC', 'America/Guayaquil', 'RUC', 'SRI'),
  createRegion('US', 'Estados Unidos', 'USD', 'en-US', 'America/New_York', 'EIN', 'IRS'),
  createRegion('CA', 'Canadá', 'CAD', 'en-CA', 'America/Toronto', 'BN', 'CRA'),
]

/**
 * Does not report an unknown code: " br " finds Brasil, while "XX", null and undefined all give
 * Argentina. A caller that must tell these cases apart has to check the code itself.
 */
export function regionByCode(code?: string | null): Region {
  const wanted = code?.trim().toUpperCase()
  return REGIONS.find(({ codigo }) => codigo === wanted) ?? ARGENTINA
}

/**
 * Tests the form of a tag, not whether the runtime has data for it: "es-AR" passes, and so would a
 * well-formed tag for a language nobody speaks.
 */
function isLocale(tag: unknown): tag is string {
  try {
    // A malformed tag such as "es_AR" makes this call throw a RangeError, and null a TypeError;
    // both become false below. Undefined does not throw but gives an empty list, hence the check
    // on the length.
    return Intl.getCanonicalLocales(tag as string).length > 0
  } catch {
    return false
  }
}

/**
 * Replaces a region's currency or locale if it is invalid. An invalid value would break every screen that shows a
 * number.
 */
export function replaceInvalidRegionValues(region: Region): Region {
  // The code goes through asText first because regionByCode calls trim on it. With an unknown code
  // the replacements are Argentina's, ARS and es-AR.
  const known = regionByCode(asText(region.codigo))
  // Trimming and upper-casing come before the test, so " ars " is kept as "ARS" rather than
  // replaced.
  const currency = asText(region.moneda).trim().toUpperCase()
  // Returns a copy and leaves the argument untouched. For Mexico with "pesos" as currency, "PESOS"
  // fails the three-letter test and MXN takes its place. Only the form is tested, so any three
  // letters pass. The remaining fields, idioma included, are carried over unchanged.
  return {
    ...region,
    moneda: /^[A-Z]{3}$/.test(currency) ? currency : known.moneda,
    locale: isLocale(region.locale) ? region.locale : known.locale,
  }
}

/**
 * A provider may return null or undefined while it has no region yet; currentRegion then uses
 * Argentina.
 */
type GetRegion = () => Region | null | undefined
/**
 * Shared by all importers of this module: the last provider set is the one in force.
 */
let provider: GetRegion | undefined

/**
 * Replaces the earlier provider. Calling it without an argument removes the provider, and
 * currentRegion goes back to Argentina.
 */
export function setRegionProvider(next?: GetRegion) {
  provider = next
}

/**
 * Nothing is cached, so a change in what the provider returns shows at the next call. The region
 * is handed on as it came, without the repairs of replaceInvalidRegionValues.
 */
export function currentRegion(): Region {
  try {
    return provider?.() ?? ARGENTINA
  } catch {
    // A provider that throws must not stop a screen that merely wants to format a number, so the
    // error is dropped.
    return ARGENTINA
  }
}

/**
 * A function rather than a constant, because the region can change after this module has loaded.
 */
export const currentLocale = () => currentRegion().locale
