import { asList, asRecord, asText } from '#base/values.ts'
import type { CredentialField } from '#core/api/platformRecords.ts'

export type CredentialValues = Record<string, string>

export const PASSWORD_KEY = 'clave'
export const FINGERPRINT_KEY = 'huella'

/** Returns the fields listed in a tool result. Fields without a key are dropped. */
export function parseCredentialFields(value: unknown): CredentialField[] {
  return asList(value)
    .map(asRecord)
    .filter(({ key }) => asText(key))
    .map((field) => ({ ...field, key: asText(field.key), label: asText(field.label) || asText(field.key) }))
}

/**
 * Returns the values that the server already knows, as texts for the form. Omits what the user could not read there,
 * such as one-time login codes, passwords and files. It could be the address of a stranger's server that the assistant
 * has noted.
 */
export function initialCredentials(known: unknown, fields: CredentialField[]): CredentialValues {
  const shownKeys = fieldsWithoutLoginCodes(fields)
    .filter(({ secret, archivo }) => secret === false && !archivo)
    .map(({ key }) => key)
  return Object.fromEntries(
    Object.entries(asRecord(known))
      .filter(([key, value]) => (typeof value === 'string' || typeof value === 'number') && shownKeys.includes(key))
      .map(([key, value]) => [key, String(value)]),
  )
}

export const fieldsWithoutLoginCodes = (fields: CredentialField[]) => fields.filter(({ desafio }) => !desafio)

export const loginCodeLabels = (fields: CredentialField[]) =>
  fields.filter(({ desafio }) => desafio).map(({ label }) => label.toLowerCase())
