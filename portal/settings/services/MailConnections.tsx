/*
 * Shows one row per mail provider: the connected account, or a button that starts the
 * authorization. The rows share one `useAction`, so while one provider is being connected or
 * disconnected, all rows are busy, and a failure appears once below them.
 */
import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import { openAuthorizationPage } from '#core/authorization.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { EnvelopeIcon } from '#locale/brivokUiIcons.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { serviceTexts } from '#locale/texts/services.ts'
import { useTexts } from '#locale/translate.ts'
import { mailQuery } from '../connections/queries.ts'
import { LoadingText, SMALL_STATE } from '../parts/smallStates.tsx'
import { AuthorizationResult } from './AuthorizationResult.tsx'
import { ConnectButton, LinkedAccount } from './LinkedAccount.tsx'

export function MailConnections() {
  const t = useTexts(connectionTexts, serviceTexts)
  const mail = useQuery(mailQuery)
  const { run, busy, error } = useAction()
  // `start` is a function so that `openAuthorizationPage` can make the request itself; calling
  // `startMail` directly here would send it too early.
  const connect = (provider: string) => run(() => openAuthorizationPage({ start: () => apiClient.startMail(provider) }))
  // Platforms and requests are refreshed too, since a request's page also shows whether its mail
  // is connected.
  const disconnect = (provider: string) =>
    run(() => apiClient.deleteMail(provider), { refresh: ['mail', 'platforms', 'requests', 'request'] })

  return (
    <div className="flex flex-col gap-3">
      <AuthorizationResult service="mail" />
      <ScreenState
        query={mail}
        loading={<LoadingText>{t('service.checking_mail')}</LoadingText>}
        className={SMALL_STATE}
      >
        {({ proveedores, cuentas }) =>
          proveedores.map(({ id, nombre, disponible }) => {
            // Takes the first account of this provider. With providers A and B and an account only
            // for B, A gets the connect button and B shows its account.
            const account = cuentas.find(({ proveedor }) => proveedor === id)
            return account ? (
              <LinkedAccount
                key={id}
                icon={EnvelopeIcon}
                busy={busy}
                email={account.email}
                service={nombre}
                disconnectLabel={`${t('conn.disconnect')} ${account.email}`}
                onDisconnect={() => disconnect(id)}
              />
            ) : (
              <ConnectButton
                key={id}
                icon={EnvelopeIcon}
                busy={busy}
                label={`${t('conn.connect')} ${nombre}`}
                needsSetup={disponible ? undefined : t('service.mail_disabled')}
                onClick={() => connect(id)}
              />
            )
          })
        }
      </ScreenState>
      <ActionLine error={error} />
    </div>
  )
}
