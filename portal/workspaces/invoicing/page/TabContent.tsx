import { useState } from 'react'
import { errorMessage } from '#core/api/errors.ts'
import { Button } from '#core/ui/Button.tsx'
import { ClosesOnCompanyChange } from '#kit/fields/useLeaveCheck.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { InvoicesTab } from './InvoicesTab.tsx'
import { TAB_CONTENTS } from './tabContents.ts'
import type { InvoicingPageState } from './useInvoicingPage.ts'

function MissingIssuerNotice({ onConfigure }: { onConfigure: () => void }) {
  return (
    <TitledCard title="Configurá tu emisor">
      <div className="flex flex-wrap items-center justify-between gap-3 px-4.5 pb-4">
        <p className="text-muted">Agregá la razón social que va a facturar y su conexión con ARCA.</p>
        <Button variant="dark" onClick={onConfigure}>
          Configurar facturación
        </Button>
      </div>
    </TitledCard>
  )
}

export function TabContent({ page }: { page: InvoicingPageState }) {
  const { tab, runner } = page
  const { data, error, refetch } = page.setup
  // A company switch clears the setup. Until the new one is loaded, the editor and the collections tab keep the
  // previous setup, so that typed text is not lost. The other tabs close, because they would show data of the previous
  // company.
  const [lastSetup, setLastSetup] = useState(data)
  if (data && data !== lastSetup) setLastSetup(data)
  const keepsLastSetup = Boolean(page.editing) || tab === 'overview'
  const setup = keepsLastSetup ? lastSetup : data
  // If refetching fails, `setup` still contains the previous data, and the tab stays open with the typed text.
  if (!setup && !error) return page.showsList ? <PageSkeleton /> : <TableSkeleton />
  if (!setup) {
    return (
      <TitledCard title="No pudimos cargar la facturación">
        <FailedState message={errorMessage(error, 'Probá de nuevo en unos minutos.')} onRetry={refetch} />
      </TitledCard>
    )
  }

  const isForbidden = tab === 'received' && !setup.canReadDocuments
  const Content = tab === 'invoices' || isForbidden ? undefined : TAB_CONTENTS[tab]
  return (
    <ClosesOnCompanyChange value={!keepsLastSetup}>
      {!setup.issuers.length && tab !== 'settings' && tab !== 'arca' && (
        <MissingIssuerNotice onConfigure={() => page.openTab('settings')} />
      )}
      <ErrorBoundary key={page.view} loading={<TableSkeleton />}>
        {tab === 'invoices' && <InvoicesTab page={page} setup={setup} />}
        {Content && (
          <Content
            setup={setup}
            run={runner.run}
            busy={runner.busy}
            onState={page.showState}
            onInvoice={page.navigation.openInvoice}
            onNewInvoice={page.newInvoice}
            registeredIssuer={page.registeredIssuer}
            onRegistered={page.setRegisteredIssuer}
          />
        )}
      </ErrorBoundary>
    </ClosesOnCompanyChange>
  )
}
