import type { ComponentType } from 'react'
import type { InvoiceState } from '#core/api/invoicing/invoiceRecords.ts'
import type { Customer, InvoicingSetup, Issuer } from '#core/api/invoicing/setupRecords.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'
import type { InvoicingTab } from './tabs.ts'

/** The props of all tabs. The page shows the errors of `run`. */
type TabProps = Pick<InvoicingAction, 'run' | 'busy'> & {
  setup: InvoicingSetup
  /** Opens the list of vouchers, filtered by this state. */
  onState: (state: InvoiceState) => void
  /** Opens the sheet of this invoice. */
  onInvoice: (id: string) => void
  onNewInvoice: (customer?: Customer) => void
  /** The issuer that the user has registered since the page was opened. If there are several, the last one. */
  registeredIssuer?: Issuer
  onRegistered: (issuer: Issuer) => void
}

/** The component of each tab. `invoices` is missing, because the page renders that tab itself. */
export const TAB_CONTENTS: Record<Exclude<InvoicingTab, 'invoices'>, ComponentType<TabProps>> = {
  customers: lazyComponent(() => import('../customers/CustomersTab.tsx'), 'CustomersTab'),
  overview: lazyComponent(() => import('../collections/OverviewTab.tsx'), 'OverviewTab'),
  products: lazyComponent(() => import('../products/ProductsTab.tsx'), 'ProductsTab'),
  designs: lazyComponent(() => import('../designs/DesignsTab.tsx'), 'DesignsTab'),
  settings: lazyComponent(() => import('../issuers/SettingsTab.tsx'), 'SettingsTab'),
  arca: lazyComponent(() => import('../arca/ArcaVoucherList.tsx'), 'ArcaVoucherList'),
  imports: lazyComponent(() => import('../imports/InvoiceImports.tsx'), 'InvoiceImports'),
  cycles: lazyComponent(() => import('../cycles/BillingCycles.tsx'), 'BillingCycles'),
  contracts: lazyComponent(() => import('../contracts/RecurringContracts.tsx'), 'RecurringContracts'),
  schedules: lazyComponent(() => import('../schedules/ScheduledInvoices.tsx'), 'ScheduledInvoices'),
  automations: lazyComponent(() => import('../automations/AutomationsTab.tsx'), 'AutomationsTab'),
  online: lazyComponent(() => import('../online/OnlineSales.tsx'), 'OnlineSales'),
  received: lazyComponent(() => import('#settings/documents/DocumentsTab.tsx'), 'DocumentsTab'),
}
