import { type ReactNode, useEffect, useRef } from 'react'
import { Link } from 'react-router'
import { joinWithDots } from '#base/text.ts'
import type { MailProvider, OutgoingMailStatus } from '#core/api/outgoingMailRecords.ts'
import { ActionButton, Button, buttonVariants } from '#core/ui/Button.tsx'
import { ChevronDownIcon, DocumentTextIcon, EnvelopeIcon, PaperAirplaneIcon } from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { connectedAddress } from '../mailboxes.ts'
import type { MailAccounts } from './useMailAccounts.ts'

const PANEL_ID = 'mail-accounts'

function accountsButtonLabel(status: OutgoingMailStatus | undefined) {
  if (!status) return 'Cuentas'
  return status.accounts.length > 1
    ? `${status.accounts.length} cuentas`
    : (status.accounts[0]?.email ?? 'Conectar cuenta')
}

export function AccountsButton(props: { status?: OutgoingMailStatus; open: boolean; onToggle: () => void }) {
  return (
    <Button
      aria-expanded={props.open}
      aria-controls={PANEL_ID}
      onClick={props.onToggle}
      className="group min-w-0 shrink"
    >
      <span className="max-w-64 truncate">{accountsButtonLabel(props.status)}</span>
      <ChevronDownIcon className="text-muted transition-transform group-aria-expanded:rotate-180" />
    </Button>
  )
}

function AccountRow({
  icon: Icon,
  name,
  detail,
  children,
}: {
  icon: Icon
  name: string
  detail: string
  children: ReactNode
}) {
  return (
    <li className="flex items-center gap-3 border-t px-4.5 py-2.5">
      <Icon className="size-4.5 text-muted" />
      <div className="wrap-anywhere min-w-0 flex-1">
        <p className="font-semibold">{name}</p>
        <p className="text-muted text-note">{detail}</p>
      </div>
      {children}
    </li>
  )
}

function ProviderRow({
  provider,
  email,
  sendsInvoices,
  accounts,
}: {
  provider: MailProvider
  email?: string
  sendsInvoices: boolean
  accounts: MailAccounts
}) {
  const { id, name, available } = provider
  const unconnected = available ? 'Sin conectar' : 'Pendiente de habilitación'
  return (
    <AccountRow
      icon={EnvelopeIcon}
      name={name}
      detail={email ? joinWithDots(email, sendsInvoices && 'Activo para Facturación') : unconnected}
    >
      {email ? (
        <ActionButton
          variant="ghost"
          disabled={accounts.disconnecting.busy}
          onClick={() => accounts.disconnect(id, email)}
        >
          Desconectar
        </ActionButton>
      ) : (
        <ActionButton disabled={!available || accounts.connecting.busy} onClick={() => accounts.connect(id)}>
          Conectar {name}
        </ActionButton>
      )}
    </AccountRow>
  )
}

const InvoicingSettingsLink = ({ children }: { children: string }) => (
  <Link
    to="/facturacion?tab=settings"
    className={buttonVariants({ variant: 'ghost', className: 'text-accent hover:bg-soft' })}
  >
    {children}
  </Link>
)

type Props = {
  status?: OutgoingMailStatus
  loading: boolean
  /**
   * Whether the user has opened the panel with its button. The panel then scrolls into view, since it may be far below
   * the button.
   */
  openedByUser?: boolean
  accounts: MailAccounts
}

export function AccountsPanel({ status, loading, openedByUser, accounts }: Props) {
  const panel = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (openedByUser) panel.current?.scrollIntoView({ block: 'nearest' })
  }, [openedByUser])
  const { providers = [], transactional, invoicingGmail } = status ?? {}
  // If invoicing has neither its own Gmail account nor an active mail service, it uses the Gmail account listed here.
  const hasInvoiceSender = Boolean(invoicingGmail || transactional?.active)
  return (
    <div ref={panel} id={PANEL_ID}>
      <TitledCard
        title="Cuentas para enviar"
        description="Elegí desde qué cuenta trabajar. La lectura de documentos se configura por separado en Conexiones."
      >
        {loading && (
          <p role="status" className="px-4.5 pb-2 text-compact text-muted">
            Consultando tus cuentas…
          </p>
        )}
        <ul className="mt-2">
          {providers.map((provider) => (
            <ProviderRow
              key={provider.id}
              provider={provider}
              email={connectedAddress(status, provider.id)}
              sendsInvoices={provider.id === 'google' && !hasInvoiceSender}
              accounts={accounts}
            />
          ))}
          {transactional?.configured && (
            <AccountRow
              icon={PaperAirplaneIcon}
              name={`Correo transaccional (${transactional.provider === 'resend' ? 'Resend' : 'SMTP'})`}
              detail={`${transactional.fromEmail} · ${transactional.active ? 'Activo para Facturación' : 'Pausado'}`}
            >
              <InvoicingSettingsLink>Configurar</InvoicingSettingsLink>
            </AccountRow>
          )}
          {invoicingGmail && (
            <AccountRow icon={DocumentTextIcon} name="Gmail exclusivo de Facturación" detail={invoicingGmail.email}>
              <InvoicingSettingsLink>Ver en Facturación</InvoicingSettingsLink>
            </AccountRow>
          )}
        </ul>
      </TitledCard>
    </div>
  )
}
