import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { openAuthorizationPage } from '#core/authorization.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { MAIL_KEYS } from '../queries.ts'
import type { MailPage } from './useMailPage.ts'

export function useMailAccounts({ confirmLeaveComposer, url }: MailPage) {
  const connecting = useAction()
  const disconnecting = useAction()
  useRestoreFocusAfterBusy(disconnecting.busy)

  /**
   * Opens the provider's authorization page in this window. If that fails, the mail that is being written stays open.
   */
  const connect = (provider: string) =>
    confirmLeaveComposer(() => {
      url.clearConnectionResult()
      return connecting.run(() => openAuthorizationPage({ start: () => apiClient.outgoingMailStart(provider) }))
    })

  async function disconnect(provider: string, email: string) {
    const message = `¿Desconectás ${email}? Conservamos tus borradores.`
    if (!(await confirmDialog({ title: 'Desconectar cuenta', message, confirm: 'Desconectar' }))) return
    url.clearConnectionResult()
    await disconnecting.run(() => apiClient.outgoingMailDisconnect(provider), { refresh: MAIL_KEYS })
  }

  return { connecting, disconnecting, connect, disconnect }
}

export type MailAccounts = ReturnType<typeof useMailAccounts>
