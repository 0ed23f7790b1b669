// The CSV files are not translated, so that spreadsheets that users have built for them keep working.
import type { InvestmentPosition, InvestmentsWorkspaceData, Valuation } from '#core/api/investmentRecords.ts'
import { formatDateOrEmpty } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { formatSignedPercent } from '#workspaces/shared/analytics/figures/changes.ts'
import { type CsvFile, createCsvFileName, formatDecimalCell } from '#workspaces/shared/analytics/record/exports.ts'
import { formatFundUnits, type InvestmentTexts } from './investmentLabels.ts'

/**
 * Both files share these heads. Their order must match the cells of `createValuationCells`,
 * because a cell belongs to a head only by its position.
 */
const VALUATION_HEADS = ['Moneda', 'Cuotapartes', 'Valor_Cuotaparte', 'Valor', 'Rendimiento', 'TNA']

/**
 * Only `valor` is formatted, so 1500.2 becomes "1500.20". The other figures go out as they are,
 * which keeps all six decimals of 1000.123456. A figure that is absent leaves an empty cell.
 */
const createValuationCells = ({ moneda, cuotapartes, valor_cuotaparte, valor, rendimiento, tna }: Valuation) =>
  [moneda, cuotapartes, valor_cuotaparte, formatDecimalCell(valor), rendimiento, tna] as const

/**
 * The clipboard text also uses this label, in place of a class that is absent. It stays in Spanish
 * there even when the other labels are in English.
 */
const positionStateLabel = ({ vigente }: InvestmentPosition) => (vigente ? 'Vigente' : 'Vencido')

/**
 * A row has twelve cells: four that identify the position, six for the valuation, then maturity
 * and account. A column added to the heads must be added to the rows at the same place, or all
 * later values move under the wrong head.
 */
export const createPositionsCsv = ({ posiciones, moneda_activa }: InvestmentsWorkspaceData): CsvFile => ({
  name: createCsvFileName('inversiones_posiciones', moneda_activa),
  lines: [
    ['Banco', 'Fondo', 'Clase', 'Estado', ...VALUATION_HEADS, 'Vencimiento', 'Cuenta'],
    ...posiciones.map((one) => [
      one.banco_nombre,
      one.fondo,
      one.clase,
      positionStateLabel(one),
      ...createValuationCells(one),
      one.vencimiento,
      one.cuenta,
    ]),
  ],
})

/**
 * A row of the history has nine cells, with the date first. It reuses the valuation cells, so a
 * change to them alters both files.
 */
export const createHistoryCsv = ({ historial, moneda_activa }: InvestmentsWorkspaceData): CsvFile => ({
  name: createCsvFileName('inversiones_historial', moneda_activa),
  lines: [
    ['Fecha', 'Banco', 'Fondo', ...VALUATION_HEADS],
    ...historial.map((day) => [day.fecha, day.banco_nombre, day.fondo, ...createValuationCells(day)]),
  ],
})

/** Formats a position for the clipboard, with one line for each value that the bank reported. */
export function formatPositionForClipboard(position: InvestmentPosition, currency: string, t: InvestmentTexts) {
  const { cuotapartes, valor_cuotaparte: price, tna, rendimiento } = position
  // The checks against null let a figure of zero through: it becomes text such as "0.00%", which
  // the filter below keeps. An absent figure becomes `false` and is dropped.
  const facts = [
    [t('invest.copy_class'), position.clase || positionStateLabel(position)],
    [t('invest.copy_value'), formatMoney(position.valor, currency)],
    [t('invest.units'), cuotapartes != null && formatFundUnits(cuotapartes, 6)],
    [t('invest.copy_price'), price != null && formatFundUnits(price, 6)],
    ['TNA', tna != null && `${tna.toFixed(2)}%`],
    [t('invest.copy_return'), rendimiento != null && formatSignedPercent(rendimiento, 2)],
    [t('invest.copy_start'), formatDateOrEmpty(position.constitucion)],
    [t('invest.maturity'), formatDateOrEmpty(position.vencimiento)],
    [t('invest.copy_account'), position.cuenta],
  ]
  // The filter looks at the formatted value, not at the number. For the deposit in the fixture,
  // five of the nine facts remain: status, value, TNA, opening date and maturity.
  const lines = facts.filter(([, value]) => value).map((fact) => fact.join(': '))
  return [`${position.banco_nombre} · ${position.fondo}`, ...lines].join('\n')
}
