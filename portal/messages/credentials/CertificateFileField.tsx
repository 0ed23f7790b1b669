import { useState } from 'react'
import { readAsBase64 } from '#base/readAsBase64.ts'
import { errorMessage } from '#core/api/errors.ts'
import type { CredentialField } from '#core/api/platformRecords.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { FileButton } from '#kit/fields/FileButton.tsx'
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
  const [name, setName] = useState('')
  const [error, setError] = useState('')

  async function loadFile(file: File) {
    setError('')
    if (file.size > MAX_BYTES) return setError(t('cred.file_too_large'))
    try {
      onChange(await readAsBase64(file))
      setName(file.name)
    } catch (failure) {
      setError(errorMessage(failure))
    }
  }

  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1.5 text-note">
      <FileButton accept={field.archivo} aria-label={field.label} onFile={loadFile}>
        {t('cred.file_choose')}
      </FileButton>
      <p role="status" className="wrap-anywhere min-w-0 flex-1 basis-40 text-muted">
        {cargado && name ? t('cred.file_ready', { name }) : saved && t('cred.file_stored')}
      </p>
      <ActionLine error={error} className="basis-full" />
    </div>
  )
}
