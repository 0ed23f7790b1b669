import type {
  PromotedSaleRow,
  PromotionCosts,
  PromotionPlanRow,
  PromotionsWorkspaceData,
} from '#core/api/promotionRecords.ts'
import type { CsvCell } from '#locale/csv.ts'
import { type CsvFile, formatDecimalCell } from '#workspaces/shared/analytics/record/exports.ts'
import type { PromotionsView } from '../promotionsControls.ts'
import type { PromotionsTexts } from '../promotionsTexts.ts'

type Column<Row> = [title: string, cell: (row: Row) => CsvCell]

/**
 * Returns the CSV file of a tab. For the plans and the three breakdowns, it contains their rows in the server's order.
 * For every other tab, it contains all operations that match the filters.
 */
export async function createPromotionsCsv(
  view: PromotionsView,
  data: PromotionsWorkspaceData,
  fetchOperations: () => Promise<PromotedSaleRow[]>,
  t: PromotionsTexts,
): Promise<CsvFile> {
  const createFile = <Row>(rows: Row[], columns: Array<Column<NoInfer<Row>>>): CsvFile => ({
    name: `promociones-${view}.csv`,
    dialect: 'commaPoint',
    lines: [columns.map(([title]) => title), ...rows.map((row) => columns.map(([, cell]) => cell(row)))],
  })
  const columnsIfPermitted = <Row>(...columns: Array<Column<Row>>) => (data.resumen?.puede_ver_impuestos ? columns : [])
  const costs = columnsIfPermitted<PromotionCosts>(
    [t('promo.head_cost'), (row) => row.costo_total],
    [t('promo.head_rate'), (row) => formatDecimalCell(row.alicuota_efectiva)],
  )
  const gross: Column<{ bruto: number }> = [t('promo.gross'), (row) => row.bruto]
  const count: Column<{ operaciones: number }> = [t('promo.head_ops'), (row) => row.operaciones]

  if (view === 'planes') {
    return createFile(data.por_plan, [
      [t('promo.plan'), (row) => row.plan_nombre],
      [t('an.card'), (row) => row.tarjeta],
      [t('an.platform'), (row) => row.plataforma_nombre],
      [t('promo.head_plan_rate'), (row) => row.tasa_plan],
      gross,
      ...costs,
      ...columnsIfPermitted<PromotionPlanRow>([t('promo.file_outliers'), (row) => row.fuera_de_habitual]),
      count,
    ])
  }
  if (view === 'sucursal' || view === 'tarjeta' || view === 'plataforma') {
    return createFile(data[`por_${view}`], [
      [view, (row) => row.nombre],
      gross,
      [t('promo.file_share'), (row) => formatDecimalCell(row.pct_participacion, 1)],
      ...costs,
      count,
    ])
  }
  return createFile(await fetchOperations(), [
    [t('an.date'), (row) => row.fecha],
    [t('an.platform'), (row) => row.plataforma_nombre],
    [t('an.store'), (row) => row.comercio],
    [t('an.card'), (row) => row.tarjeta],
    [t('promo.plan'), (row) => row.plan_nombre],
    gross,
    ...costs,
  ])
}
