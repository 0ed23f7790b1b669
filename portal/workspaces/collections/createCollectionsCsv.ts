/*
 * Builds the CSV file of a collections view from column lists that pair a heading with a function
 * for the cell. The view decides between group rows, which are already in the loaded data, and
 * payout rows, which are fetched first. Both kinds pass through the same filter on the right to
 * see bank data.
 */
import type { CollectionsWorkspaceData, PayoutGroupRow, PayoutRow } from '#core/api/collectionRecords.ts'
import type { CsvCell } from '#locale/csv.ts'
import type { CsvFile } from '#workspaces/shared/analytics/record/exports.ts'
import { settlementNumber } from '#workspaces/shared/settlements/settlementLabels.ts'
import type { CollectionsView } from './collectionsControls.ts'
import type { CollectionsTexts } from './collectionsTexts.ts'

type Column<Row> = { head: string; cell: (row: Row) => CsvCell; needsBankAccess?: boolean }

/**
 * The array order is the column order in the file. The bank status is written as the raw code,
 * such as `atrasada`, not as a translated label.
 */
const createPayoutCsvColumns = (t: CollectionsTexts): Array<Column<PayoutRow>> => [
  { head: t('collections.file_payday'), cell: (row) => row.fecha },
  { head: t('an.platform'), cell: (row) => row.plataforma_nombre },
  { head: t('an.store'), cell: (row) => row.comercio },
  { head: t('an.card'), cell: (row) => row.tarjeta },
  { head: t('collections.file_statement'), cell: settlementNumber },
  { head: t('collections.gross'), cell: (row) => row.bruto },
  { head: t('collections.net'), cell: (row) => row.neto },
  { head: t('collections.status'), cell: (row) => row.estado_banco, needsBankAccess: true },
  { head: t('collections.file_credited'), cell: (row) => row.fecha_acreditacion, needsBankAccess: true },
]

/**
 * `kind` is used untranslated as the first heading, so a Portuguese file also starts with
 * `sucursal`.
 */
const createGroupCsvColumns = (kind: string, t: CollectionsTexts): Array<Column<PayoutGroupRow>> => [
  { head: kind, cell: (row) => row.nombre },
  { head: t('collections.gross'), cell: (row) => row.bruto_liquidado },
  { head: t('collections.net'), cell: (row) => row.neto_liquidado },
  { head: t('collections.file_count'), cell: (row) => row.liquidaciones },
  { head: t('collections.filter_acreditadas'), cell: (row) => row.conciliadas, needsBankAccess: true },
]

/**
 * Returns the CSV file of a view. For a table of groups, it contains the groups in the server's order. For every other
 * view, it contains all payouts that match the filters.
 */
export async function createCollectionsCsv(
  view: CollectionsView,
  data: CollectionsWorkspaceData,
  fetchAllPayouts: () => Promise<PayoutRow[]>,
  t: CollectionsTexts,
): Promise<CsvFile> {
  function createLines<Row>(rows: Row[], columns: Array<Column<Row>>) {
    // Headings and cells are both built from `allowed`, which keeps them aligned. Without the bank
    // right, a payout file shrinks from nine columns to seven, and a group file from five to four.
    const allowed = columns.filter(({ needsBankAccess }) => !needsBankAccess || data.resumen.puede_ver_conciliacion)
    return [allowed.map(({ head }) => head), ...rows.map((row) => allowed.map(({ cell }) => cell(row)))]
  }
  const lines =
    view === 'plataforma' || view === 'sucursal' || view === 'tarjeta'
      ? createLines(data[`por_${view}`], createGroupCsvColumns(view, t))
      : createLines(await fetchAllPayouts(), createPayoutCsvColumns(t))
  // The name uses the view's identifier, so it is the same in every language. The dialect is fixed
  // too: commas separate the cells and decimals have a point, as in `950.5`.
  return { name: `cobros-${view}.csv`, lines, dialect: 'commaPoint' }
}
