import type { TaxDailyRecord, TaxDayFigures } from '#core/api/taxRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import {
  type CsvFile,
  formatDecimalCell,
  formatRowsForClipboard,
  recordFileName,
} from '#workspaces/shared/analytics/record/exports.ts'
import type { TaxGroupRow } from '../concepts/taxGroups.ts'
import type { TaxesTexts } from '../taxesTexts.ts'

export const formatDayCount = ({ dias }: TaxDailyRecord, t: TaxesTexts) =>
  t('taxes.days', { n: formatNumber(dias.length) })

const figureHeaders = (t: TaxesTexts) => [
  t('taxes.head_settlements'),
  t('taxes.base'),
  t('settlement.head_rate'),
  t('taxes.amount'),
]

const figureCells = ({ liquidaciones, base, alicuota, importe }: TaxDayFigures, percentSign = '') => [
  liquidaciones,
  formatDecimalCell(base),
  alicuota == null ? '' : formatDecimalCell(alicuota) + percentSign,
  formatDecimalCell(importe),
]

export const formatDaysForClipboard = (record: TaxDailyRecord, t: TaxesTexts) =>
  formatRowsForClipboard([
    [t('an.date'), ...figureHeaders(t)],
    ...record.dias.map((day) => [formatDate(day.fecha), ...figureCells(day, '%')]),
    [t('taxes.days_total', { days: formatDayCount(record, t) }), ...figureCells(record.total, '%')],
  ])

/** Returns the CSV file. It has no line with totals, which a spreadsheet would add to the days. */
export function createDaysCsv(record: TaxDailyRecord, row: TaxGroupRow, t: TaxesTexts): CsvFile {
  const names = [record.concepto, record.jurisdiccion, record.plataforma || row.plataforma_texto]
  return {
    name: recordFileName('impuesto', row.concepto_codigo, row.jurisdiccion_codigo),
    lines: [
      [t('an.date'), t('taxes.concept'), t('settlement.head_jurisdiction'), t('an.platform'), ...figureHeaders(t)],
      ...record.dias.map((day) => [formatDate(day.fecha), ...names, ...figureCells(day)]),
    ],
  }
}
