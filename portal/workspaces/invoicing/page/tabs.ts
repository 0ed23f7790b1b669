import { withChangedParameters } from '#base/withChangedParameters.ts'

export const INVOICING_TABS = {
  invoices: 'Comprobantes',
  customers: 'Clientes',
  overview: 'Cobros y saldos',
  products: 'Productos y servicios',
  arca: 'En ARCA',
  imports: 'Importar archivos',
  cycles: 'Ciclos',
  contracts: 'Contratos y abonos',
  designs: 'Diseños',
  received: 'Recibidos',
  online: 'Ventas online',
  automations: 'Automatizaciones',
  schedules: 'Programados',
  settings: 'Configuración',
}

export type InvoicingTab = keyof typeof INVOICING_TABS

export const ALL_INVOICING_TABS = Object.keys(INVOICING_TABS) as InvoicingTab[]

export const normalizeInvoicingTab = (value: string | null) =>
  ALL_INVOICING_TABS.find((tab) => tab === value) ?? 'invoices'

export const PRIMARY_INVOICING_TABS: InvoicingTab[] = [
  'invoices',
  'overview',
  'customers',
  'cycles',
  'products',
  'settings',
]

export const TAB_MENU: Array<{ title: string; tabs: InvoicingTab[] }> = [
  { title: 'Operación masiva y automatización', tabs: ['imports', 'contracts', 'automations', 'schedules'] },
  { title: 'Canales, ARCA y diseño', tabs: ['arca', 'designs', 'received', 'online'] },
]

/** Returns the URL parameters for another tab or for an open invoice. All other parameters are kept. */
export const invoicingSearch = (current: URLSearchParams, tab: InvoicingTab, invoice?: string): URLSearchParams =>
  withChangedParameters(current, { tab: invoice ? 'invoices' : tab, invoice })
