/*
 * Turns the steps of the profitability waterfall into the description of a CSV file, with one
 * translated header line and then one line per step in the server's order.
 */
import type { ProfitabilityWorkspaceData } from '#core/api/profitabilityRecords.ts'
import type { resultTexts } from '#locale/texts/result.ts'
import type { Translator } from '#locale/translate.ts'
import type { CsvFile } from '#workspaces/shared/analytics/record/exports.ts'

/**
 * The order must match the five values of each line below, because only their position ties a head
 * to its column.
 */
const HEADS = ['concept', 'csv_current', 'csv_previous', 'csv_change', 'csv_share'] as const

/** Returns the CSV file. Its figures are exactly those of the server, not rounded. */
export function exportProfitabilityCsv(data: ProfitabilityWorkspaceData, t: Translator<typeof resultTexts>): CsvFile {
  return {
    name: `rentabilidad-${data.periodo.desde}-${data.periodo.hasta}.csv`,
    dialect: 'commaPoint',
    lines: [
      HEADS.map((head) => t(`profit.${head}`)),
      ...data.cascada.map((line) => [line.label, line.actual, line.anterior, line.variacion_pct, line.pct_ingresos]),
    ],
  }
}
