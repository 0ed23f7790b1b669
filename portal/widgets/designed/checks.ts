// Checks for designs and rows. Each one returns the checked value, or throws an error whose message is for the author
// of the design.
import { isRecord } from '#base/values.ts'

const MAX_NAME_LENGTH = 120
const SIMPLE_NAME = /^[\p{L}_][\p{L}\p{N}_ -]*$/u
const RESERVED_NAMES = ['__proto__', 'constructor', 'prototype']

export function reject(message: string): never {
  throw new Error(message)
}

export const requireObject = (value: unknown) => (isRecord(value) ? value : reject('El diseño necesita un objeto.'))

export function requireKnownKeys(keys: readonly string[], value: unknown) {
  const object = requireObject(value)
  if (Object.keys(object).every((key) => keys.includes(key))) return object
  return reject('El diseño solo admite referencias a columnas y opciones visuales; los datos se leen desde la fuente.')
}

export const requireOneOf = <Choice>(choices: readonly Choice[], value: unknown, message: string) =>
  choices.find((choice) => choice === value) ?? reject(message)

export const requireName = (value: unknown) =>
  (typeof value === 'string' && value.length <= MAX_NAME_LENGTH && value.trim()) || reject('Usá un nombre breve.')

export function requireColumnName(value: unknown) {
  const name = requireName(value)
  return SIMPLE_NAME.test(name) && !RESERVED_NAMES.includes(name)
    ? name
    : reject('La columna necesita un nombre simple.')
}
