/*
 * Turns the daily record into text for the clipboard and into the lines of a CSV file. Both put
 * the date first and share the helpers for the figure headers and cells, so the figures have the
 * same order in each. The CSV file adds concept, jurisdiction and platform to its lines.
 */
import type { TaxDailyRecord, TaxDayFigures } from '#core/api/taxRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import {
  type CsvFile,
  createCsvFileName,
  formatDecimalCell,
  formatRowsForClipboard,
} from '#workspaces/shared/analytics/record/exports.ts'
import type { TaxGroupRow } from '../concepts/taxGroups.ts'
import type { TaxesTexts } from '../taxesTexts.ts'

export const formatDayCount = ({ dias }: TaxDailyRecord, t: TaxesTexts) =>
  t('taxes.days', { n: formatNumber(dias.length) })

/**
 * Headers and cells are matched by position alone, so a change of order here must be repeated in
 * `createFigureCells`.
 */
const createFigureHeaders = (t: TaxesTexts) => [
  t('taxes.head_settlements'),
  t('taxes.base'),
  t('settlement.head_rate'),
  t('taxes.amount'),
]

/**
 * The clipboard passes a percent sign and gets `2.00%`, while the CSV file gets the plain `2.00`.
 * An unknown rate stays an empty cell, without a lone sign.
 */
const createFigureCells = ({ liquidaciones, base, alicuota, importe }: TaxDayFigures, percentSign = '') => [
  liquidaciones,
  formatDecimalCell(base),
  alicuota == null ? '' : formatDecimalCell(alicuota) + percentSign,
  formatDecimalCell(importe),
]

export const formatDaysForClipboard = (record: TaxDailyRecord, t: TaxesTexts) =>
  formatRowsForClipboard([
    [t('an.date'), ...createFigureHeaders(t)],
    ...record.dias.map((day) => [formatDate(day.fecha), ...createFigureCells(day, '%')]),
    [t('taxes.days_total', { days: formatDayCount(record, t) }), ...createFigureCells(record.total, '%')],
  ])

/** Returns the CSV file. It has no line with totals, because a sum in the spreadsheet would count them twice. */
export function createDaysCsv(record: TaxDailyRecord, row: TaxGroupRow, t: TaxesTexts): CsvFile {
  // If the record names no platform, the row's text is used, which for merged rows is the number
  // of platforms.
  const names = [record.concepto, record.jurisdiccion, record.plataforma || row.plataforma_texto]
  return {
    name: createCsvFileName('impuesto', row.concepto_codigo, row.jurisdiccion_codigo),
    lines: [
      [
        t('an.date'),
        t('taxes.concept'),
        t('settlement.head_jurisdiction'),
        t('an.platform'),
        ...createFigureHeaders(t),
      ],
      ...record.dias.map((day) => [formatDate(day.fecha), ...names, ...createFigureCells(day)]),
    ],
  }
}
