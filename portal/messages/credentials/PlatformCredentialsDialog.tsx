import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { CredentialField } from '#core/api/platformRecords.ts'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { Button } from '#core/ui/Button.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { LockIcon } from '#locale/brivokUiIcons.ts'
import { credentialTexts } from '#locale/texts/credentials.ts'
import { useTexts } from '#locale/translate.ts'
import { CardWarning } from '../cards/parts/CardNote.tsx'
import {
  CONNECTION_QUERY_KEYS,
  CredentialDialog,
  CredentialForm,
  type DialogControl,
  SAVE_ACTION,
  SavedView,
} from './CredentialForm.tsx'
import { CredentialInput } from './CredentialInput.tsx'
import { fieldsWithoutLoginCodes, initialCredentials, loginCodeLabels } from './credentialRules.ts'
import { useContinueInChat } from './useContinueInChat.ts'

type Props = {
  platform: string
  nombre: string
  fields: CredentialField[]
  /** The initial values. Later changes of this prop are ignored. */
  valores?: Record<string, unknown>
  cid?: string
  onSaved?: () => void
}

function LoginCodeWarning({ fields }: Pick<Props, 'fields'>) {
  const t = useTexts(credentialTexts)
  const labels = loginCodeLabels(fields)
  if (!labels.length) return null
  return <CardWarning>{t('cred.challenge', { list: labels.join(t.pick(' y ', ' and ', ' e ')) })}</CardWarning>
}

function PlatformForm({ platform, fields, valores, onSaved }: Omit<Props, 'nombre' | 'cid'>) {
  const t = useTexts(credentialTexts)
  const cache = useQueryClient()
  const action = useAction()
  const draft = useDraft(initialCredentials(valores, fields), { busy: action.running === SAVE_ACTION })
  const { values } = draft

  async function save() {
    const filled = Object.fromEntries(Object.entries(values).filter(([, value]) => value.trim()))
    const send = () => apiClient.saveConnection(platform, filled)
    if (!(await action.run(send, { name: SAVE_ACTION, fallback: t('cred.not_saved') }))) return
    void refetchAfterWrite(cache, CONNECTION_QUERY_KEYS)
    onSaved?.()
  }

  return (
    <CredentialForm note={t('cred.platform_note')} action={action} leave={draft.leave} onSave={save}>
      <LoginCodeWarning fields={fields} />
      {fieldsWithoutLoginCodes(fields).map((field) => (
        <CredentialInput
          key={field.key}
          field={field}
          value={values[field.key]}
          onChange={(value) => draft.change({ [field.key]: value })}
        />
      ))}
    </CredentialForm>
  )
}

export function PlatformCredentialsDialog({ cid, onSaved, ...props }: Props & DialogControl) {
  const t = useTexts(credentialTexts)
  const { nombre, open, onOpenChange } = props
  const [saved, setSaved] = useState(false)
  const continuation = useContinueInChat(cid, t('cred.platform_message', { nombre }))

  function finish() {
    setSaved(true)
    onSaved?.()
    onOpenChange(false)
    void continuation.sendAfterSave()
  }

  return (
    <CredentialDialog nombre={nombre} open={open} onOpenChange={onOpenChange} className="w-[min(520px,94vw)]">
      {saved ? (
        <SavedView text={t('cred.platform_saved', { nombre })} continuation={continuation} />
      ) : (
        <PlatformForm {...props} onSaved={finish} />
      )}
    </CredentialDialog>
  )
}

export function PlatformCredentialsLauncher(props: Props) {
  const t = useTexts(credentialTexts)
  const [open, setOpen] = useState(false)
  return (
    <>
      <Button variant="dark" onClick={() => setOpen(true)}>
        <LockIcon />
        {t('cred.load_here')}
      </Button>
      <PlatformCredentialsDialog {...props} open={open} onOpenChange={setOpen} />
    </>
  )
}
