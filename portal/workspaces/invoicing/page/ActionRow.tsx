import type { Issuer } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ArrowPathIcon, PlusIcon, UploadIcon } from '#locale/brivokUiIcons.ts'
import { formatPointOfSale } from '../invoice/vouchers.ts'
import { Hint } from '../parts/Hint.tsx'
import type { InvoicingPageState } from './useInvoicingPage.ts'

function describeIssuerStatus({ connected, mode }: Issuer) {
  if (!connected) return { dot: 'bg-muted', label: 'Sin conectar' }
  return mode === 'production'
    ? { dot: 'bg-ok', label: 'Facturación real' }
    : { dot: 'bg-warn', label: 'Pruebas sin validez fiscal' }
}

function IssuerChip({ issuer, onClick }: { issuer: Issuer; onClick: () => void }) {
  const { dot, label } = describeIssuerStatus(issuer)
  return (
    <button
      type="button"
      title={label}
      onClick={onClick}
      className="touch-target flex h-8 min-w-0 items-center gap-2 rounded-full border bg-surface px-3 text-compact transition-colors hover:bg-soft print:hidden"
    >
      <span className={classNames('size-1.75 shrink-0 rounded-full', dot)} />
      <span className="truncate">{issuer.name}</span>
      <span className="figures text-muted">PV {formatPointOfSale(issuer.pointOfSale)}</span>
      <span className="sr-only">{label}</span>
    </button>
  )
}

/** The issuer and the main actions of the page. */
export function ActionRow({ page }: { page: InvoicingPageState }) {
  const { setup, openTab } = page
  const issuer = setup.data?.issuers[0]
  const [latest] = page.vouchers.invoices
  const { busy } = page.runner
  return (
    <div className="flex min-h-8 flex-wrap items-center gap-x-3 gap-y-2">
      {issuer && <IssuerChip issuer={issuer} onClick={() => openTab('settings')} />}
      {setup.data?.canEdit && (
        <div
          className={classNames(
            'ml-auto flex flex-wrap items-center gap-2 @max-lg:w-full @max-lg:*:grow print:hidden',
            // On a phone, these buttons would push the form out of view.
            page.editing && '@max-lg:hidden',
          )}
        >
          {!issuer && <Hint>Agregá un emisor para empezar.</Hint>}
          {latest && (
            <ActionButton disabled={busy} onClick={() => page.navigation.duplicate(latest)}>
              <ArrowPathIcon />
              Repetir última
            </ActionButton>
          )}
          <ActionButton onClick={() => openTab('imports')}>
            <UploadIcon />
            Importar
          </ActionButton>
          <ActionButton
            variant={page.showsList ? 'dark' : 'outline'}
            disabled={busy || !issuer}
            onClick={() => page.newInvoice()}
          >
            <PlusIcon />
            Nuevo comprobante
          </ActionButton>
        </div>
      )}
    </div>
  )
}
