import { asList, asRecord, asText } from '#base/values.ts'
import type { CredentialField } from '#core/api/platformRecords.ts'

export type FormValues = Record<string, string>

export const PASSWORD_KEY = 'clave'
export const FINGERPRINT_KEY = 'huella'

/** The fields that a tool result lists; those without a key are dropped. */
export function parseFields(value: unknown): CredentialField[] {
  return asList(value)
    .map(asRecord)
    .filter(({ key }) => asText(key))
    .map((field) => ({ ...field, key: asText(field.key), label: asText(field.label) || asText(field.key) }))
}

/** What the server already knows, as the form's texts. What a login asks each time is never among them. */
export function startingValues(known: unknown, fields: CredentialField[]): FormValues {
  const isChallenge = (key: string) => fields.some((field) => field.desafio && field.key === key)
  return Object.fromEntries(
    Object.entries(asRecord(known))
      .filter(([key, value]) => (typeof value === 'string' || typeof value === 'number') && !isChallenge(key))
      .map(([key, value]) => [key, String(value)]),
  )
}

export const askedFields = (fields: CredentialField[]) => fields.filter(({ desafio }) => !desafio)

export const challengeLabels = (fields: CredentialField[]) =>
  fields.filter(({ desafio }) => desafio).map(({ label }) => label.toLowerCase())

/** The text that says why the form cannot be saved yet, if so. */
export function missingValues(fields: CredentialField[], values: FormValues, passwordStored = false) {
  const asked = askedFields(fields)
  const isBlank = ({ key }: CredentialField) => !values[key]?.trim()
  const needed = asked.filter(({ key, required }) => required && !(passwordStored && key === PASSWORD_KEY))
  if (needed.some(isBlank)) return 'cred.needs_required'
  if (asked.length && asked.every(isBlank)) return 'cred.needs_value'
}
