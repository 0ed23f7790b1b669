/*
 * Lets the user connect, choose and disconnect marketplace accounts, and shows the panel of the
 * chosen one. A polled status query supplies the accounts, and the selection is derived from that
 * list on each render, so it adapts when an account appears or disappears. Connecting and
 * disconnecting share one `action`, which keeps them from overlapping. Global administrators also
 * get the card with the application's credentials.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { openAuthorizationPage } from '#core/authorization.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { Select } from '#kit/fields/Select.tsx'
import { KeepMounted } from '#kit/page/KeepMounted.tsx'
import { ShoppingBagIcon } from '#locale/brivokUiIcons.ts'
import { FetchError } from '../parts/FetchError.tsx'
import { ButtonRow } from '../parts/Form.tsx'
import { Hint } from '../parts/Hint.tsx'
import { renderRecordOptions } from '../parts/renderRecordOptions.tsx'
import { WorkspaceCard } from '../parts/WorkspaceCard.tsx'
import { commerceApi } from './commerceApi.ts'
import { MarketplaceAccountPanel } from './MarketplaceAccountPanel.tsx'
import { MarketplaceAppSetup } from './MarketplaceAppSetup.tsx'
import { useCommerceAction } from './useCommerceAction.ts'

/** The desktop program only notices a new account by polling, because the user connects the account in the browser. */
const POLL_MS = 5000

const DISCONNECTION_DIALOG = {
  title: 'Desconectar Mercado Libre',
  message:
    'Dejaremos de actualizar esta cuenta y detendremos los comprobantes pendientes que dependen de ella. Los documentos emitidos se conservan.',
  confirm: 'Desconectar',
}

/**
 * `outdated` is the message shown when the desktop program does not offer `operation`. In that
 * case the authorization is not started.
 */
const connectMarketplace = () =>
  openAuthorizationPage({
    start: commerceApi.start,
    desktop: {
      operation: 'connectMarketplace',
      outdated: 'Actualizá BRIVOK para conectar Mercado Libre desde la app.',
    },
  })

export function OnlineSales({ setup }: { setup: InvoicingSetup }) {
  const action = useCommerceAction()
  const status = useQuery({ queryKey: ['commerce', 'status'], queryFn: commerceApi.status, refetchInterval: POLL_MS })
  // Until the first response, `accounts` is empty and `available` is undefined. The connect button
  // therefore tests `available !== true`, while the warning also waits for `status.data` so that
  // it does not flash during loading.
  const { accounts = [], available } = status.data ?? {}
  const [chosenId, setChosenId] = useState<string>()
  // Falls back to the first account if none was chosen or the chosen one is gone. With accounts
  // `a` and `b` and `a` chosen, disconnecting `a` leaves `[b]`, so `b` is selected and then
  // stored. Storing it during rendering does not loop, because the ids are equal on the next pass.
  const account = accounts.find(({ id }) => id === chosenId) ?? accounts[0]
  // Remember the account, so that the panel does not change if a poll returns the accounts in another order.
  if (account && account.id !== chosenId) setChosenId(account.id)

  // Takes the id from the click, so the account stays the same even if the selection changes while
  // the dialog is open. If the result of the deletion is in doubt, the API call can look for the
  // id in a fresh status.
  async function disconnect(id: string) {
    if (await confirmDialog(DISCONNECTION_DIALOG)) await action.run(() => commerceApi.disconnect(id))
  }

  // Each account has its own panel keyed by id, and switching only changes which one is visible.
  // Unsaved settings survive the switch, but are dropped when an account leaves the list.
  return (
    <>
      {setup.isGlobalAdmin && <MarketplaceAppSetup />}
      <WorkspaceCard
        title="Mercado Libre"
        icon={ShoppingBagIcon}
        description="Reunimos tus pedidos y sus datos fiscales para preparar los comprobantes de tu empresa."
      >
        {status.isPending && <Hint role="status">Cargando tus cuentas…</Hint>}
        <div className="flex flex-wrap gap-2 empty:hidden">
          {account && (
            <div className="@xl:w-72 w-full">
              <Select
                aria-label="Cuenta de Mercado Libre"
                value={account.id}
                onChange={({ target }) => setChosenId(target.value)}
              >
                {renderRecordOptions(accounts)}
              </Select>
            </div>
          )}
          {setup.canConnect && (
            <ButtonRow>
              <Button
                variant={status.data && !account ? 'dark' : 'outline'}
                disabled={action.busy || available !== true}
                onClick={() => action.run(connectMarketplace)}
              >
                Conectar cuenta de Mercado Libre
              </Button>
              {account && (
                <Button disabled={action.busy} onClick={() => disconnect(account.id)}>
                  Desconectar
                </Button>
              )}
            </ButtonRow>
          )}
        </div>
        {status.data && !available && (
          <Warning>
            Un administrador global tiene que habilitar la aplicación de Mercado Libre antes de conectar tu cuenta.
          </Warning>
        )}
        {account && <Hint>Los pedidos se actualizan solos. Al conectar, también buscamos los del último mes.</Hint>}
        <ActionLine {...action} />
        <FetchError query={status} />
      </WorkspaceCard>
      {accounts.map(({ id }) => (
        <KeepMounted key={id} visible={id === account?.id}>
          <MarketplaceAccountPanel accountId={id} setup={setup} />
        </KeepMounted>
      ))}
    </>
  )
}
