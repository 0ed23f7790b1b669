/*
 * Shows the Drive account with a way to disconnect it, or a button that starts the authorization.
 * Both actions go through one `useAction`, so they share the busy state and the error line below.
 * The card keeps no connection state of its own: what it shows follows the `drive` query.
 */
import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import { openAuthorizationPage } from '#core/authorization.ts'
import { driveQuery } from '#core/queries.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { CloudIcon } from '#locale/brivokUiIcons.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { serviceTexts } from '#locale/texts/services.ts'
import { useTexts } from '#locale/translate.ts'
import { LoadingText, SMALL_STATE } from '../parts/smallStates.tsx'
import { AuthorizationResult } from './AuthorizationResult.tsx'
import { ConnectButton, LinkedAccount } from './LinkedAccount.tsx'

export function DriveConnectionCard() {
  const t = useTexts(connectionTexts, serviceTexts)
  // 'always' refetches on focus even if the data is still fresh, so an authorization finished in
  // another window shows up when the user returns.
  const drive = useQuery({ ...driveQuery, refetchOnWindowFocus: 'always' })
  const { run, busy, error } = useAction()
  // Without this refresh, the cached answer would go on showing the account as connected.
  const disconnect = () => run(() => apiClient.deleteDrive(), { refresh: ['drive'] })
  return (
    <div className="flex flex-col gap-3">
      <AuthorizationResult service="drive" />
      <ScreenState query={drive} loading={<LoadingText>{t('service.checking')}</LoadingText>} className={SMALL_STATE}>
        {({ conectado, email, disponible }) =>
          conectado ? (
            <LinkedAccount
              icon={CloudIcon}
              busy={busy}
              email={email}
              service="Google Drive"
              disconnectLabel={t('conn.disconnect')}
              onDisconnect={disconnect}
            />
          ) : (
            <ConnectButton
              icon={CloudIcon}
              busy={busy}
              label={t('conn.connect_drive')}
              needsSetup={disponible ? undefined : t('service.drive_disabled')}
              onClick={() => run(() => openAuthorizationPage({ start: apiClient.startDrive }))}
            />
          )
        }
      </ScreenState>
      <ActionLine error={error} />
    </div>
  )
}
