import { type FormEvent, useState } from 'react'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import type { Platform } from '#core/api/platformRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { AlertCircleIcon, LockIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { useTexts } from '#locale/translate.ts'
import { CredentialInput } from '#messages/credentials/CredentialInput.tsx'
import { fieldsWithoutLoginCodes, initialCredentials, loginCodeLabels } from '#messages/credentials/credentialRules.ts'
import { PaneNote } from '../parts/PaneNote.tsx'
import { SMALL_STATE } from '../parts/smallStates.tsx'
import { AccountChoice } from './AccountChoice.tsx'
import { ConnectionSitesEditor } from './ConnectionSitesEditor.tsx'
import { RequireConnectionsPermission } from './RequireConnectionsPermission.tsx'
import { removeEmptyValues, usePlatformAccounts } from './usePlatformAccounts.ts'

type Props = {
  connector: Pick<Platform, 'platform' | 'credentials' | 'conectada'>
  /** Values that the user already entered in the chat. Whenever they change, they fill the empty inputs. */
  valores?: Record<string, string>
}

function CredentialsForm({ connector: { platform, credentials, conectada }, valores }: Props) {
  const t = useTexts(commonTexts, connectionTexts)
  const platformAccounts = usePlatformAccounts(platform)
  const { accounts, account, adding, missing, action, values, setValues } = platformAccounts
  const stored = !adding && !missing && (Boolean(account) || conectada)
  const loginCodes = loginCodeLabels(credentials)

  const currentValores = JSON.stringify(valores ?? {})
  const [appliedValores, setAppliedValores] = useState('{}')
  if (appliedValores !== currentValores) {
    setAppliedValores(currentValores)
    setValues((typed) => ({ ...initialCredentials(valores, credentials), ...removeEmptyValues(typed) }))
  }

  const valuesFromChat = initialCredentials(valores, credentials)
  useLeaveCheck({
    changed:
      platformAccounts.name !== '' ||
      Object.entries(values).some(([key, text]) => text && text !== valuesFromChat[key]),
  })

  function submit(event: FormEvent) {
    event.preventDefault()
    void platformAccounts.save()
  }

  return (
    <>
      <form ref={focusAncestorOnRemoval} onSubmit={submit} autoComplete="off" className="flex flex-col gap-4">
        <PaneNote icon={LockIcon}>{t('conn.encrypted')}</PaneNote>
        {accounts.isError && (
          <FailedState message={t('conn.accounts_unread')} onRetry={accounts.refetch} className={SMALL_STATE} />
        )}
        <AccountChoice
          accounts={accounts.data ?? []}
          selected={account?.cuenta}
          adding={adding}
          onSelect={platformAccounts.select}
        />
        {missing && (
          <PaneNote icon={AlertCircleIcon} tone="warn">
            {t('conn.account_gone')}
          </PaneNote>
        )}
        {(adding || account) && (
          <Field
            label={t(adding ? 'conn.account_name_req' : 'conn.account_name')}
            hint={adding && t('conn.account_hint')}
          >
            <TextInput
              value={platformAccounts.name}
              onChange={platformAccounts.setName}
              required={adding}
              placeholder={adding ? t('conn.account_ph') : account?.nombre}
            />
          </Field>
        )}
        {loginCodes.length > 0 && (
          <PaneNote icon={AlertCircleIcon} tone="warn">
            {t('conn.desafio', { n: loginCodes.join(' y ') })}
          </PaneNote>
        )}
        {fieldsWithoutLoginCodes(credentials).map((field) => (
          <CredentialInput
            key={field.key}
            allowsEmpty
            field={stored ? { ...field, placeholder: `•••••••• ${t('conn.no_change')}` } : field}
            value={values[field.key]}
            onChange={(value) => setValues((typed) => ({ ...typed, [field.key]: value }))}
          />
        ))}
        <ActionLine error={action.error} notice={action.notice} />
        <div className="flex flex-wrap gap-2">
          <Button type="submit" variant="dark" disabled={missing} aria-disabled={action.busy || undefined}>
            {t(action.running === 'save' ? 'c.guardando' : adding ? 'conn.add' : 'conn.save')}
          </Button>
          {stored && (
            <Button variant="danger" aria-disabled={action.busy} onClick={platformAccounts.remove}>
              {t('conn.remove')}
            </Button>
          )}
        </div>
      </form>
      {/* `saved` makes the page scroll to the sites. Wait until the accounts have loaded, because they make the form
          above taller. */}
      <ConnectionSitesEditor platform={platform} saved={conectada && !action.busy && !accounts.isPending} />
    </>
  )
}

export const ConnectionForm = (props: Props) => (
  <RequireConnectionsPermission>
    <CredentialsForm {...props} />
  </RequireConnectionsPermission>
)
