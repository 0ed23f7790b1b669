import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useCan } from '#core/access.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { EnvelopeIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import { InboxHookCard } from '#messages/credentials/InboxHookCard.tsx'
import { ScreenAssistant } from '#sections/ScreenAssistant.tsx'
import { RecoveredWork } from '../shared/forms/RecoveredWork.tsx'
import { AccessDenied } from '../shared/page/AccessDenied.tsx'
import { PageCanvas } from '../shared/page/PageCanvas.tsx'
import { MAIL_RECOVERY } from './composer/recovery.ts'
import { PersonalInboxPanel } from './inbox/PersonalInboxPanel.tsx'
import { AccountsButton, AccountsPanel } from './page/AccountsPanel.tsx'
import { MailShell } from './page/MailShell.tsx'
import { MailTiles } from './page/MailTiles.tsx'
import { useMailAccounts } from './page/useMailAccounts.ts'
import { useMailPage } from './page/useMailPage.ts'
import { MAIL_KEYS, statusQuery } from './queries.ts'

function ConnectionNotice({ outcome }: { outcome: string }) {
  return outcome === 'ok' ? (
    <ActionLine notice="Tu cuenta quedó conectada. Ya podés revisar y enviar tus correos." />
  ) : (
    <ActionLine error="No pudimos completar la conexión. Volvé a intentarlo." />
  )
}

const HEAD = {
  icon: EnvelopeIcon,
  title: 'Correo',
  subtitle: 'Prepará tus mensajes, revisalos y enviá cuando esté todo listo.',
  breadcrumb: 'Correo',
}

function MailWorkspace() {
  const page = useMailPage()
  const { url } = page
  const status = useQuery(statusQuery)
  const accounts = useMailAccounts(page)
  const [chosenOpen, setOpen] = useState<boolean>()
  const accountsOpen = chosenOpen ?? status.data?.accounts.length === 0

  const actions = (
    <div className="flex min-w-0 gap-2 print:hidden">
      <AccountsButton status={status.data} open={accountsOpen} onToggle={() => setOpen(!accountsOpen)} />
      <Button variant={page.composer.composition ? 'outline' : 'dark'} onClick={() => page.startComposer()}>
        <PlusIcon />
        Nuevo correo
      </Button>
    </div>
  )

  return (
    <>
      <PageCanvas {...HEAD} actions={actions} docked>
        <div ref={page.measure} className="grid grid-cols-1 gap-3.5">
          <MailTiles onOpenView={page.changeView} />
          <ErrorBoundary>
            <PersonalInboxPanel />
          </ErrorBoundary>
          {url.inboxHookId && <InboxHookCard id={url.inboxHookId} nombre="Entrada de mensajes" />}
          {url.connectionResult && <ConnectionNotice outcome={url.connectionResult} />}
          {accountsOpen && (
            <AccountsPanel
              status={status.data}
              loading={status.isPending}
              openedByUser={chosenOpen}
              accounts={accounts}
            />
          )}
          {status.error && (
            <FailedLine lead="No pudimos cargar tus cuentas de correo." error={status.error} onRetry={status.refetch} />
          )}
          <ActionLine error={accounts.connecting.error} />
          <ActionLine error={accounts.disconnecting.error} />
          <RecoveredWork kind={MAIL_RECOVERY} onContinue={page.resumeMail} />
          <MailShell page={page} />
        </div>
      </PageCanvas>
      <ScreenAssistant section="correo" titulo="Correo" queryKeys={MAIL_KEYS} />
    </>
  )
}

export function OutgoingMailPage() {
  const can = useCan()
  if (can('enviar_correos')) return <MailWorkspace />
  return (
    <PageCanvas {...HEAD}>
      <AccessDenied>Pedile a un administrador acceso al correo de la empresa.</AccessDenied>
    </PageCanvas>
  )
}
