import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { MailAccountStatus } from '#core/api/invoicing/mailRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { openAuthorizationPage } from '#core/authorization.ts'
import { ActionButton, buttonVariants } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { FetchError } from '../parts/FetchError.tsx'
import { ButtonRow } from '../parts/Form.tsx'
import { Hint } from '../parts/Hint.tsx'
import { useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { GooglePlatform } from './GooglePlatform.tsx'
import { MailCard } from './MailCard.tsx'
import { TransactionalMailCard } from './TransactionalMailCard.tsx'

/** The desktop program only notices a new account by polling, because the user connects the account in the browser. */
const POLL_MS = 5000

const connectGmail = () =>
  openAuthorizationPage({
    start: invoicingApi.startMail,
    desktop: { operation: 'connectInvoiceMail', outdated: 'Actualizá BRIVOK para conectar Gmail desde la app.' },
  })

function GmailAccount({
  status: { account, available },
  mayChange,
}: {
  status: MailAccountStatus
  mayChange: boolean
}) {
  const action = useInvoicingAction()
  const isShared = account?.source === 'outgoing_mail'
  const connectButtonProps = { disabled: action.busy || !available, onClick: () => action.run(connectGmail) }

  async function disconnect() {
    const agreed = await confirmDialog({
      title: 'Desconectar Gmail',
      message: 'Los envíos pendientes de esta cuenta se detendrán. Podés volver a conectarla cuando quieras.',
      confirm: 'Desconectar',
    })
    if (agreed) await action.run(invoicingApi.disconnectMail)
  }

  return (
    <>
      <div>
        <p>
          {account
            ? `Enviás desde ${account.email}${isShared ? ' (conectado globalmente desde Correo)' : ''}.`
            : 'Conectá Gmail para enviar los comprobantes de tu empresa.'}
        </p>
        <Hint>
          {isShared
            ? 'Ya estamos usando la cuenta de Gmail que conectaste en la sección Correo. No hace falta volver a conectarla.'
            : 'Autorizás el envío desde Google. Esta conexión no lee tus mensajes.'}
        </Hint>
      </div>
      {!available && !account && (
        <Warning>Un administrador global tiene que habilitar Google para BRIVOK antes de conectar tu cuenta.</Warning>
      )}
      {mayChange && (
        <ButtonRow>
          {isShared ? (
            <>
              <Link to="/correo" className={buttonVariants()}>
                Administrar en Correo
              </Link>
              <ActionButton {...connectButtonProps}>Usar otra cuenta solo para Facturación</ActionButton>
            </>
          ) : (
            <>
              <ActionButton variant={account ? 'outline' : 'dark'} {...connectButtonProps}>
                {account ? 'Cambiar cuenta Gmail' : 'Conectar Gmail'}
              </ActionButton>
              {account && (
                <ActionButton disabled={action.busy} onClick={disconnect}>
                  Desconectar
                </ActionButton>
              )}
            </>
          )}
        </ButtonRow>
      )}
      <ActionLine {...action} />
    </>
  )
}

/** The cards for the mail accounts from which the company sends its invoices. */
export function InvoicingMailAccount({ setup }: { setup: InvoicingSetup }) {
  const status = useQuery({
    queryKey: ['invoicing', 'mail'],
    queryFn: invoicingApi.mailStatus,
    refetchInterval: POLL_MS,
  })
  const mayChange = setup.canConnect && setup.canSend
  return (
    <>
      {setup.isGlobalAdmin && <GooglePlatform />}
      <MailCard title="Tu correo para enviar facturas">
        {status.isPending && <Hint role="status">Cargando tu correo…</Hint>}
        {status.data && <GmailAccount status={status.data} mayChange={mayChange} />}
        <FetchError query={status} />
      </MailCard>
      {mayChange && <TransactionalMailCard />}
    </>
  )
}
