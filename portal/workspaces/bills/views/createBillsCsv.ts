import type { BillGroupTotals, InvoicesWorkspaceData, ReceivedBillRow } from '#core/api/billRecords.ts'
import type { CsvFile } from '#workspaces/shared/analytics/record/exports.ts'
import { activeCurrency, type BillsView } from '../billsControls.ts'
import type { BillsTexts } from '../billsTexts.ts'

const createProviderCsvLines = (groups: BillGroupTotals[], t: BillsTexts) => [
  [
    t('bills.file_provider'),
    t('an.currency'),
    t('bills.billed'),
    t('bills.pending'),
    t('bills.status_vencidas'),
    t('bills.file_count'),
  ],
  ...groups.map((group) => [
    group.nombre,
    group.moneda,
    group.facturado,
    group.pendiente,
    group.vencidas,
    group.facturas,
  ]),
]

const createBillCsvLines = (bills: ReceivedBillRow[], t: BillsTexts) => [
  [
    t('bills.state'),
    t('bills.due_date'),
    t('bills.issued'),
    t('bills.file_provider'),
    t('bills.number'),
    t('bills.branch'),
    t('an.currency'),
    t('bills.file_total'),
  ],
  ...bills.map((bill) => [
    bill.estado,
    bill.vencimiento,
    bill.fecha,
    bill.plataforma_nombre,
    bill.numero,
    bill.comercio,
    bill.moneda,
    bill.total,
  ]),
]

/**
 * Returns the CSV file of a view. For the table of providers, it contains the providers. For every other view, it
 * contains all bills that match the filters.
 */
export async function createBillsCsv(
  view: BillsView,
  data: InvoicesWorkspaceData,
  fetchAll: () => Promise<ReceivedBillRow[]>,
  t: BillsTexts,
): Promise<CsvFile> {
  return {
    name: `facturas-${activeCurrency(data).toLowerCase()}-${view}.csv`,
    dialect: 'commaPoint',
    lines:
      view === 'proveedor' ? createProviderCsvLines(data.por_proveedor, t) : createBillCsvLines(await fetchAll(), t),
  }
}
