import { useQuery } from '@tanstack/react-query'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { authorise } from '#core/authorisation.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { orDoneAnyway } from '#kit/actions/orDoneAnyway.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { clearSettingsNotice, useSettingsNav } from '#kit/navStore.ts'
import { CloseIcon, EnvelopeIcon } from '#locale/brivokUiIcons.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { serviceTexts } from '#locale/texts/services.ts'
import { useTexts } from '#locale/translate.ts'
import { IfPermitted } from '../connection/IfPermitted.tsx'
import { mailQuery } from '../connections/queries.ts'
import { Checking, SMALL_STATE } from '../parts/smallStates.tsx'
import { ConnectButton, LinkedAccount } from './LinkedAccount.tsx'

/** How the authorisation from which the user has just returned went, Drive's too. */
function ReturnNotice() {
  const t = useTexts(connectionTexts)
  const { notice } = useSettingsNav()
  if (!notice) return null
  const tone = notice.tone === 'ok' ? 'bg-ok-soft text-ok' : 'bg-bad-soft text-bad'
  return (
    <div
      data-return-notice=""
      role="status"
      className={classNames('flex items-center gap-2 rounded-control py-1 pr-1 pl-3 text-compact', tone)}
    >
      <p className="wrap-anywhere min-w-0 flex-1">{notice.text}</p>
      <IconButton label={t('conn.close')} onClick={clearSettingsNotice} className="text-current">
        <CloseIcon />
      </IconButton>
    </div>
  )
}

export function MailConnections() {
  const t = useTexts(connectionTexts, serviceTexts)
  const can = useCan()
  const mail = useQuery(mailQuery)
  const { run, busy, error } = useAction()
  const connect = (provider: string) => run(() => authorise({ start: () => apiClient.startMail(provider) }))
  function disconnect(provider: string) {
    const look = async () => (await apiClient.mail()).cuentas.every(({ proveedor }) => proveedor !== provider)
    const write = () => orDoneAnyway(apiClient.deleteMail(provider), look)
    return run(write, { refresh: ['mail', 'platforms', 'requests', 'request'] })
  }

  return (
    <div className="flex flex-col gap-3">
      <ReturnNotice />
      <ScreenState query={mail} loading={<Checking>{t('service.checking_mail')}</Checking>} className={SMALL_STATE}>
        {({ proveedores, cuentas }) => (
          <>
            {cuentas.map(({ proveedor, email }) => (
              <LinkedAccount
                key={proveedor}
                icon={EnvelopeIcon}
                busy={busy}
                email={email}
                service={proveedores.find(({ id }) => id === proveedor)?.nombre ?? proveedor}
                disconnect={`${t('conn.disconnect')} ${email}`}
                onDisconnect={can('conexiones') ? () => disconnect(proveedor) : undefined}
              />
            ))}
            <IfPermitted>
              {proveedores
                .filter(({ id }) => !cuentas.some(({ proveedor }) => proveedor === id))
                .map(({ id, nombre, disponible }) => (
                  <ConnectButton
                    key={id}
                    icon={EnvelopeIcon}
                    busy={busy}
                    label={`${t('conn.connect')} ${nombre}`}
                    needsSetup={disponible ? undefined : t('service.mail_disabled')}
                    onClick={() => connect(id)}
                  />
                ))}
            </IfPermitted>
          </>
        )}
      </ScreenState>
      <ActionLine error={error} />
    </div>
  )
}
