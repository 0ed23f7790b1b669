import { asText } from '#base/values.ts'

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

function region(
  codigo: string,
  nombre: string,
  moneda: string,
  locale: string,
  zona: string,
  idFiscal: string,
  autoridad: string,
): Region {
  return { codigo, nombre, moneda, locale, zona, idioma: locale.slice(0, 2), idFiscal, autoridad }
}

const ARGENTINA = region('AR', 'Argentina', 'ARS', 'es-AR', 'America/Argentina/Buenos_Aires', 'CUIT', 'ARCA')

export const REGIONS: readonly Region[] = [
  ARGENTINA,
  region('MX', 'México', 'MXN', 'es-MX', 'America/Mexico_City', 'RFC', 'SAT'),
  region('CO', 'Colombia', 'COP', 'es-CO', 'America/Bogota', 'NIT', 'DIAN'),
  region('BR', 'Brasil', 'BRL', 'pt-BR', 'America/Sao_Paulo', 'CNPJ', 'Receita Federal'),
  region('CL', 'Chile', 'CLP', 'es-CL', 'America/Santiago', 'RUT', 'SII'),
  region('PE', 'Perú', 'PEN', 'es-PE', 'America/Lima', 'RUC', 'SUNAT'),
  region('UY', 'Uruguay', 'UYU', 'es-UY', 'America/Montevideo', 'RUT', 'DGI'),
  region('PY', 'Paraguay', 'PYG', 'es-PY', 'America/Asuncion', 'RUC', 'DNIT'),
  region('BO', 'Bolivia', 'BOB', 'es-BO', 'America/La_Paz', 'NIT', 'SIN'),
  region('EC', 'Ecuador', 'USD', 'es-EC', 'America/Guayaquil', 'RUC', 'SRI'),
  region('US', 'Estados Unidos', 'USD', 'en-US', 'America/New_York', 'EIN', 'IRS'),
  region('CA', 'Canadá', 'CAD', 'en-CA', 'America/Toronto', 'BN', 'CRA'),
]

export function regionByCode(code?: string | null): Region {
  const wanted = code?.trim().toUpperCase()
  return REGIONS.find(({ codigo }) => codigo === wanted) ?? ARGENTINA
}

function isLocale(tag: unknown): tag is string {
  try {
    return Intl.getCanonicalLocales(tag as string).length > 0
  } catch {
    return false
  }
}

/**
 * Replaces the values of a region with which the browser cannot format. They would break every screen that shows a
 * number.
 */
export function usableRegion(region: Region): Region {
  const known = regionByCode(asText(region.codigo))
  const currency = asText(region.moneda).trim().toUpperCase()
  return {
    ...region,
    moneda: /^[A-Z]{3}$/.test(currency) ? currency : known.moneda,
    locale: isLocale(region.locale) ? region.locale : known.locale,
  }
}

type RegionProvider = () => Region | null | undefined
let provider: RegionProvider | undefined

export function setRegionProvider(next?: RegionProvider) {
  provider = next
}

export function currentRegion(): Region {
  try {
    return provider?.() ?? ARGENTINA
  } catch {
    return ARGENTINA
  }
}

export const currentLocale = () => currentRegion().locale
