import { useFocusAfterViewChange, useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { useCan } from '#core/access.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { ReceiptIcon } from '#locale/brivokUiIcons.ts'
import { ScreenAssistant } from '#sections/ScreenAssistant.tsx'
import { AccessDenied } from '../shared/page/AccessDenied.tsx'
import { FilterChips } from '../shared/page/FilterChips.tsx'
import { FiguresFailure } from '../shared/page/PageAlerts.tsx'
import { PageCanvas } from '../shared/page/PageCanvas.tsx'
import { ActionRow } from './page/ActionRow.tsx'
import { InvoicingFigures, InvoicingFiguresSkeleton } from './page/InvoicingFigures.tsx'
import { InvoicingTabs } from './page/InvoicingTabs.tsx'
import { TabContent } from './page/TabContent.tsx'
import { INVOICING_TABS } from './page/tabs.ts'
import { type InvoicingPageState, useInvoicingPage } from './page/useInvoicingPage.ts'
import { useScrollRestoration } from './page/useScrollRestoration.ts'
import { ActionOutcome } from './parts/ActionOutcome.tsx'

const HEAD = {
  icon: ReceiptIcon,
  title: 'Facturación',
  breadcrumb: 'Facturación',
  subtitle: 'Comprobantes electrónicos ARCA, cartera de clientes, ciclos masivos y seguimiento de cobros.',
}

function FiguresStrip({ page }: { page: InvoicingPageState }) {
  const { overview, balances, balance, setCurrency, showState, openTab } = page
  return (
    <ErrorBoundary>
      {overview.isPending && <InvoicingFiguresSkeleton />}
      {balances.length > 1 && (
        <FilterChips
          label="Moneda"
          chips={balances.map(({ currency }) => ({ value: currency, label: currency }))}
          value={balance?.currency}
          onChange={setCurrency}
        />
      )}
      {overview.data && balance && (
        <InvoicingFigures
          overview={overview.data}
          balance={balance}
          onState={showState}
          onPending={() => openTab('overview')}
        />
      )}
      <FiguresFailure queries={[overview]} />
    </ErrorBoundary>
  )
}

function InvoicingWorkspace() {
  const page = useInvoicingPage()
  const { tab, setup } = page
  const content = useScrollRestoration(page.view, Boolean(page.editing || page.invoiceId))
  const panel = useFocusAfterViewChange<HTMLDivElement>(page.view)
  useRestoreFocusAfterBusy(page.runner.busy, panel)
  return (
    <>
      <PageCanvas {...HEAD} docked>
        {/* `isolate` keeps sticky bars inside the content from covering the docked assistant. */}
        <div ref={content} className="relative isolate grid grid-cols-1 gap-3.5 low:gap-2">
          <ActionRow page={page} />
          {page.showsList && setup.data && <FiguresStrip page={page} />}
          <InvoicingTabs value={tab} documents={setup.data?.canReadDocuments} onChange={page.openTab} />
          <ActionOutcome {...page.runner} />
          <ActionLine {...page.discarding} scrollIntoView />
          <div
            ref={panel}
            tabIndex={-1}
            role="tabpanel"
            id="invoicing-panel"
            aria-labelledby={`invoicing-tab-${tab}`}
            className="grid grid-cols-1 gap-3.5 outline-none"
          >
            <TabContent page={page} />
          </div>
        </div>
      </PageCanvas>
      <ScreenAssistant section="invoicing" titulo={`Facturación · ${INVOICING_TABS[tab]}`} />
    </>
  )
}

export function InvoicingPage() {
  const can = useCan()
  if (can('ver_facturacion')) return <InvoicingWorkspace />
  return (
    <PageCanvas {...HEAD}>
      <AccessDenied>Pedile a un administrador acceso a la facturación de la empresa.</AccessDenied>
    </PageCanvas>
  )
}
