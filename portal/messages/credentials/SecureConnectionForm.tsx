import { useQueryClient } from '@tanstack/react-query'
import { Fragment, useRef, useState } from 'react'
import { bringIntoView } from '#base/bringIntoView.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { SecureConnection } from '#core/api/platformRecords.ts'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ArrowPathIcon, ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import { credentialTexts } from '#locale/texts/credentials.ts'
import { useTexts } from '#locale/translate.ts'
import { CONNECTION_QUERY_KEYS, CredentialForm, SAVE_ACTION, SavedView } from './CredentialForm.tsx'
import { CredentialInput } from './CredentialInput.tsx'
import { FINGERPRINT_KEY, fieldsWithoutLoginCodes, initialCredentials, PASSWORD_KEY } from './credentialRules.ts'
import { useContinueInChat } from './useContinueInChat.ts'

const DETECT_ACTION = 'detect'

function DetectFingerprintButton({ running, onClick }: { running?: string; onClick: () => void }) {
  const t = useTexts(credentialTexts)
  const detecting = running === DETECT_ACTION
  return (
    <div className="-mt-1.5 flex flex-wrap items-center gap-x-3 gap-y-1.5">
      <ActionButton type="button" aria-disabled={running !== undefined} onClick={onClick}>
        {detecting ? <ArrowPathIcon className="animate-spin" /> : <ShieldCheckIcon />}
        <span>{t(detecting ? 'cred.detecting' : 'cred.detect')}</span>
      </ActionButton>
      <p className="flex-1 basis-56 text-caption text-muted">{t('cred.detect_note')}</p>
    </div>
  )
}

type Props = { connection: SecureConnection; cid?: string; onSaved?: () => void }

function SecureConnectionFormContent({ connection, cid, onSaved }: Props) {
  const t = useTexts(credentialTexts)
  const cache = useQueryClient()
  const action = useAction()
  const { id, nombre } = connection
  const fields = connection.campos ?? []
  const draft = useDraft(initialCredentials(connection.valores, fields), { busy: action.running === SAVE_ACTION })
  const { values } = draft
  // A stored password is only sent to the server for which it was typed.
  const keepsPassword = connection.tiene_clave && values.host === connection.valores?.host
  const [confirmed, setConfirmed] = useState(false)
  const changeCount = useRef(0)
  const [saved, setSaved] = useState(connection.estado === 'guardada')
  const continuation = useContinueInChat(cid, t('cred.secure_message', { nombre }))
  const isSftp = connection.tipo === 'sftp'

  function changeValue(key: string, value: string) {
    draft.change({ [key]: value })
    if (key === PASSWORD_KEY) return
    // The user has confirmed only the previous server and fingerprint, and must confirm the new ones.
    setConfirmed(false)
    changeCount.current += 1
  }

  async function detectFingerprint() {
    const countBefore = changeCount.current
    const { huella } = await apiClient.detectSecureConnectionFingerprint(id, values)
    // Ignore the response if the form was changed during the request: the fingerprint may belong to the previous
    // server.
    if (!huella || changeCount.current !== countBefore) throw new Error()
    changeValue(FINGERPRINT_KEY, huella)
  }

  async function save() {
    const send = () => apiClient.saveSecureConnection(id, values)
    if (!(await action.run(send, { name: SAVE_ACTION, fallback: t('cred.not_saved') }))) return
    // Remove the credentials from the form's state once they have been sent.
    draft.fill(Object.fromEntries(Object.keys(values).map((key) => [key, ''])))
    setSaved(true)
    void refetchAfterWrite(cache, ['sftp', ...CONNECTION_QUERY_KEYS])
    onSaved?.()
    void continuation.sendAfterSave()
  }

  if (saved) return <SavedView text={t('cred.secure_saved', { nombre })} continuation={continuation} />
  return (
    <CredentialForm
      note={t('cred.secure_note')}
      disabled={isSftp && !confirmed}
      action={action}
      leave={draft.leave}
      onSave={save}
    >
      {fieldsWithoutLoginCodes(fields).map((field) => (
        <Fragment key={field.key}>
          <CredentialInput
            field={field}
            value={values[field.key]}
            saved={keepsPassword && field.key === PASSWORD_KEY}
            onChange={(value) => changeValue(field.key, value)}
          />
          {field.key === FINGERPRINT_KEY && (
            <DetectFingerprintButton
              running={action.running}
              onClick={() => action.run(detectFingerprint, { name: DETECT_ACTION, fallback: t('cred.not_detected') })}
            />
          )}
        </Fragment>
      ))}
      {isSftp && values[FINGERPRINT_KEY]?.trim() && (
        <div ref={bringIntoView} className="scroll-mb-5">
          <Checkbox
            checked={confirmed}
            onChange={setConfirmed}
            label={
              <>
                {t('cred.confirm_fingerprint')}
                {/* On a phone, repeat the fingerprint here, since its input is too narrow to show all of it. */}
                <span className="mt-1 block break-all font-mono text-caption sm:hidden">{values[FINGERPRINT_KEY]}</span>
              </>
            }
          />
        </div>
      )}
    </CredentialForm>
  )
}

export const SecureConnectionForm = (props: Props) => (
  <SecureConnectionFormContent key={props.connection.id} {...props} />
)
