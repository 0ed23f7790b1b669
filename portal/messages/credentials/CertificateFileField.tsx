import { useState } from 'react'
import { readBase64 } from '#base/readBase64.ts'
import type { CredentialField } from '#core/api/platformRecords.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { useField } from '#kit/fields/Field.tsx'
import { UploadIcon } from '#locale/brivokUiIcons.ts'
import { credentialTexts } from '#locale/texts/credentials.ts'
import { useTexts } from '#locale/translate.ts'

const MAX_BYTES = 65_536

type Props = {
  field: CredentialField
  cargado: boolean
  saved: boolean
  onChange: (base64: string) => void
}

export function CertificateFileField({ field, cargado, saved, onChange }: Props) {
  const t = useTexts(credentialTexts)
  // Not `required`: the box is emptied after every choice.
  const { id, 'aria-describedby': describedBy } = useField({})
  const [name, setName] = useState('')
  const [error, setError] = useState('')

  async function take(input: HTMLInputElement) {
    const [file] = input.files ?? []
    // Emptied, so that choosing the same file again is heard.
    input.value = ''
    setError('')
    if (!file) return
    if (file.size > MAX_BYTES) return setError(t('cred.file_too_large'))
    try {
      onChange(await readBase64(file))
      setName(file.name)
    } catch {
      setError(t('cred.file_unreadable'))
    }
  }

  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1.5 text-note">
      <label
        className={buttonVariants({
          className: 'relative cursor-pointer outline-accent outline-offset-2 has-focus-visible:outline-2',
        })}
      >
        <UploadIcon />
        {t('cred.file_choose')}
        <input
          id={id}
          type="file"
          aria-describedby={describedBy}
          accept={field.archivo}
          aria-label={field.label}
          onChange={(event) => take(event.target)}
          className="sr-only"
        />
      </label>
      <p role="status" className="wrap-anywhere min-w-0 flex-1 basis-40 text-muted">
        {cargado && name ? t('cred.file_ready', { name }) : saved && t('cred.file_stored')}
      </p>
      {error && (
        <p role="alert" className="basis-full text-bad">
          {error}
        </p>
      )}
    </div>
  )
}
