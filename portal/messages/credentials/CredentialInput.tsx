import { type ChangeEvent, useId } from 'react'
import type { CredentialField } from '#core/api/platformRecords.ts'
import { credentialTexts } from '#locale/texts/credentials.ts'
import { useTexts } from '#locale/translate.ts'
import { CertificateFileField } from './CertificateFileField.tsx'
import { FINGERPRINT_KEY, PASSWORD_KEY } from './credentialRules.ts'

type Props = { field: CredentialField; value?: string; saved?: boolean; onChange: (value: string) => void }

/** `saved` says that a secret is stored: it is announced, never shown. */
export function CredentialInput({ field, value = '', saved = false, onChange }: Props) {
  const t = useTexts(credentialTexts)
  const id = useId()
  const keepsPassword = saved && field.key === PASSWORD_KEY
  const required = Boolean(field.required) && !keepsPassword
  const help = keepsPassword ? t('cred.password_stored') : field.hint
  const box = {
    id,
    value,
    'aria-label': field.label,
    'aria-required': required,
    'aria-describedby': help ? `${id}-help` : undefined,
    placeholder: keepsPassword ? '••••••••' : field.placeholder,
    autoComplete: 'off',
    autoCapitalize: 'none',
    spellCheck: false,
    onChange: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => onChange(event.target.value),
  }

  function control() {
    if (field.archivo) return <CertificateFileField {...{ id, field, saved, onChange }} cargado={Boolean(value)} />
    if (field.textarea) return <textarea {...box} rows={4} className="field h-auto py-2 font-mono text-caption" />
    // A fingerprint is compared letter by letter, so its "l" must not look like its "I".
    const look = field.key === FINGERPRINT_KEY ? 'field font-mono text-compact' : 'field'
    if (field.secret === false) return <input {...box} className={look} />
    // Browsers ignore "off" on a masked box, and would fill in the password of the portal itself.
    return <input {...box} type="password" autoComplete="new-password" className="field" />
  }

  return (
    <div className="flex flex-col gap-1.5">
      <label htmlFor={id} className="font-semibold text-compact">
        {field.label}
        {required && ' *'}
      </label>
      {control()}
      {help && (
        <p id={`${id}-help`} className="text-caption text-muted">
          {help}
        </p>
      )}
    </div>
  )
}
