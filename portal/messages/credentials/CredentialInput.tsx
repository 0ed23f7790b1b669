import type { CredentialField } from '#core/api/platformRecords.ts'
import { Field } from '#kit/fields/Field.tsx'
import { SecretInput } from '#kit/fields/SecretInput.tsx'
import { TextArea, TextInput } from '#kit/fields/TextInput.tsx'
import { credentialTexts } from '#locale/texts/credentials.ts'
import { useTexts } from '#locale/translate.ts'
import { CertificateFileField } from './CertificateFileField.tsx'
import { FINGERPRINT_KEY, PASSWORD_KEY } from './credentialRules.ts'

type Props = {
  field: CredentialField
  value?: string
  saved?: boolean
  /**
   * Whether the field may be empty although it is required. The server may already have the value, and reports values
   * that are missing.
   */
  allowsEmpty?: boolean
  onChange: (value: string) => void
}

/**
 * The input for one credential. `saved` means that the server already has a secret. The input says so, but never shows
 * the secret.
 */
export function CredentialInput({ field, value = '', saved = false, allowsEmpty, onChange }: Props) {
  const t = useTexts(credentialTexts)
  const keepsPassword = saved && field.key === PASSWORD_KEY
  const placeholder = keepsPassword ? '••••••••' : field.placeholder
  const inputProps = { value, onChange, placeholder, ...(allowsEmpty && { required: false }) }

  function renderInput() {
    if (field.archivo)
      return <CertificateFileField field={field} saved={saved} onChange={onChange} cargado={Boolean(value)} />
    if (field.secret !== false) return <SecretInput {...inputProps} multiline={field.textarea} />
    const plain = { ...inputProps, autoCapitalize: 'none', spellCheck: false }
    if (field.textarea) return <TextArea {...plain} rows={4} className="font-mono text-caption" />
    // Users compare a fingerprint character by character, so "l" and "I" must look different.
    return <TextInput {...plain} className={field.key === FINGERPRINT_KEY ? 'font-mono text-compact' : undefined} />
  }

  return (
    <Field
      label={field.label}
      required={field.required && !keepsPassword}
      hint={keepsPassword ? t('cred.password_stored') : field.hint}
    >
      {renderInput()}
    </Field>
  )
}
