import { asRecord } from '#base/values.ts'

export const ACTIONS = Object.freeze([
  'navegar',
  'leer_pagina',
  'clic',
  'escribir',
  'tecla',
  'captura',
  'cerrar_navegador',
  'leer_office',
  'formato_office',
  'reemplazar_texto',
  'abrir_archivo',
] as const)

const KEYS = [
  'Enter',
  'Tab',
  'Escape',
  'ArrowDown',
  'ArrowUp',
  'ArrowLeft',
  'ArrowRight',
  'Backspace',
  'Home',
  'End',
] as const
const CELL_RANGE = /^[A-Z]{1,3}[1-9]\d{0,6}(:[A-Z]{1,3}[1-9]\d{0,6})?$/

export type Key = (typeof KEYS)[number]
export type FontFormat = { tamano: number; negrita?: boolean }
type FileFields = { archivo: string; hoja?: string; rango?: string }

export type PageAction =
  | { accion: 'leer_pagina' }
  | { accion: 'captura' }
  | { accion: 'clic'; selector: string }
  | { accion: 'escribir'; selector: string; texto: string }
  | { accion: 'tecla'; tecla: Key }
export type OfficeAction =
  | ({ accion: 'leer_office' } & FileFields)
  | ({ accion: 'formato_office' } & FileFields & FontFormat)
  | ({ accion: 'reemplazar_texto'; buscar: string; texto: string } & FileFields)
export type ComputerAction =
  | PageAction
  | OfficeAction
  | { accion: 'navegar'; url: string }
  | { accion: 'cerrar_navegador' }
  | ({ accion: 'abrir_archivo' } & FileFields)

type Fields = Record<string, unknown>

function parseOptionalText(value: unknown, limit: number) {
  if (value === undefined) return undefined
  if (typeof value !== 'string' || value.length > limit || value.includes('\0')) {
    throw new Error('El texto no es válido.')
  }
  return value
}

function parseRequiredText(value: unknown, limit: number) {
  const text = parseOptionalText(value, limit)
  if (!text) throw new Error('Falta información para esta acción.')
  return text
}

/** Returns the host of an `https:` address without credentials and with the standard port, otherwise undefined. */
export function getHttpsHost(address: string) {
  const url = URL.parse(address)
  return url?.protocol === 'https:' && !url.username && !url.password && !url.port ? url.hostname : undefined
}

function parseSiteUrl(fields: Fields) {
  const url = parseRequiredText(fields.url, 2000)
  if (!getHttpsHost(url)) throw new Error('Usá un sitio HTTPS aprobado.')
  return url
}

function parseSelector(fields: Fields) {
  const selector = parseRequiredText(fields.selector, 400)
  // Many sites copy a typed password into the `value` attribute. If the assistant could ask for a part of a value, it
  // could guess the password letter by letter. Backslashes can hide the attribute's name.
  if (/(value|\\).*[~|^$*]=/is.test(selector)) throw new Error('Elegí un control por su valor completo.')
  return selector
}

function parseKeyName(fields: Fields) {
  const name = parseRequiredText(fields.tecla, 20)
  const known = KEYS.find((allowed) => allowed === name)
  if (!known) throw new Error('Elegí una tecla disponible.')
  return known
}

function parseFileFields(fields: Fields): FileFields {
  const archivo = parseRequiredText(fields.archivo, 80)
  if (!/^[\w-]+$/.test(archivo)) throw new Error('Elegí un archivo habilitado.')
  const hoja = parseOptionalText(fields.hoja, 120)
  const rango = parseOptionalText(fields.rango, 30)
  if (rango !== undefined && !CELL_RANGE.test(rango)) throw new Error('El rango de celdas no es válido.')
  return { archivo, ...(hoja !== undefined && { hoja }), ...(rango !== undefined && { rango }) }
}

function parseFontFormat({ tamano, negrita }: Fields): FontFormat {
  if (typeof tamano !== 'number' || !Number.isInteger(tamano) || tamano < 8 || tamano > 72) {
    throw new Error('Elegí un tamaño de letra entre 8 y 72.')
  }
  return { tamano, ...(typeof negrita === 'boolean' && { negrita }) }
}

function parseReplacement(fields: Fields) {
  const buscar = parseRequiredText(fields.buscar, 2000)
  const texto = parseRequiredText(fields.texto, 2000)
  if (/[\d$€%]/.test(buscar + texto)) {
    throw new Error('Los importes y cantidades se modifican desde una fuente verificada, no reemplazando texto.')
  }
  return { buscar, texto }
}

/** Checks an action that the server sent, and returns a copy with only the fields of its kind. */
export function command(raw: unknown): ComputerAction {
  const fields = asRecord(raw)
  const accion = ACTIONS.find((known) => known === fields.accion)
  switch (accion) {
    case undefined:
      throw new Error('Elegí una acción disponible.')
    case 'leer_pagina':
    case 'captura':
    case 'cerrar_navegador':
      return { accion }
    case 'navegar':
      return { accion, url: parseSiteUrl(fields) }
    case 'clic':
      return { accion, selector: parseSelector(fields) }
    case 'escribir':
      return {
        accion,
        selector: parseSelector(fields),
        texto: parseRequiredText(fields.texto, 10_000),
      }
    case 'tecla':
      return { accion, tecla: parseKeyName(fields) }
    case 'leer_office':
    case 'abrir_archivo':
      return { accion, ...parseFileFields(fields) }
    case 'formato_office':
      return { accion, ...parseFileFields(fields), ...parseFontFormat(fields) }
    case 'reemplazar_texto':
      return { accion, ...parseFileFields(fields), ...parseReplacement(fields) }
  }
}
