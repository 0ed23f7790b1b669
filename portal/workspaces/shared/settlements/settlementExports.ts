import { joinWithDots } from '#base/text.ts'
import type { Figure } from '#core/api/analyticRecords.ts'
import type { SettlementDetailRecord } from '#core/api/settlementRecords.ts'
import type { CsvCell } from '#locale/csv.ts'
import { formatDateOrEmpty } from '#locale/formatDates.ts'
import {
  type CsvFile,
  createCsvFileName,
  formatDecimalCell,
  formatRowsForClipboard,
} from '../analytics/record/exports.ts'
import { deductionCategoryLabel, type SettlementTexts, settlementNumber } from './settlementLabels.ts'

type Field = [title: string, value: CsvCell]

const formatRateCell = (rate: Figure) => (rate == null ? '' : `${formatDecimalCell(rate)}%`)

const amountColumnTitles = (t: SettlementTexts) => [
  t('settlement.base'),
  t('settlement.head_rate'),
  t('settlement.amount'),
]

/** Returns the deductions for an export, or none if the user may not see taxes. */
const visibleDeductions = (record: SettlementDetailRecord) => (record.puede_ver_impuestos ? record.conceptos : [])

/** Formats a settlement for the clipboard as two tables: the settlement, and below it its deductions. */
export function formatSettlementForClipboard(record: SettlementDetailRecord, t: SettlementTexts): string {
  const deducted: Field[] = [
    [t('settlement.fees'), formatDecimalCell(record.comisiones)],
    [t('settlement.taxes'), formatDecimalCell(record.impuestos)],
    [t('settlement.head_rate'), formatRateCell(record.alicuota_efectiva)],
  ]
  const fields: Field[] = [
    [t('an.platform'), record.plataforma_nombre],
    [t('settlement.statement'), settlementNumber(record)],
    [t('settlement.head_payday'), record.fecha],
    [t('an.store'), record.comercio],
    [t('an.card'), record.tarjeta],
    [t('settlement.gross'), formatDecimalCell(record.bruto)],
    ...(record.puede_ver_impuestos ? deducted : []),
    [t('settlement.net'), formatDecimalCell(record.neto)],
  ]
  const heads = [t('settlement.concept'), t('settlement.head_category'), t('settlement.head_jurisdiction')]
  const concepts = visibleDeductions(record).map(({ concepto, categoria, jurisdiccion, base, alicuota, importe }) => [
    concepto,
    deductionCategoryLabel(categoria, t),
    jurisdiccion,
    formatDecimalCell(base),
    formatRateCell(alicuota),
    formatDecimalCell(importe),
  ])
  return formatRowsForClipboard([
    fields.map(([title]) => title),
    fields.map(([, value]) => value),
    ...(concepts.length ? [[], [...heads, ...amountColumnTitles(t)], ...concepts] : []),
  ])
}

/**
 * Returns the CSV file with a summary, the deductions and the sales. "Resumen" and "Venta" are not translated, because
 * users filter their spreadsheets by them.
 */
export function createSettlementCsv(record: SettlementDetailRecord, t: SettlementTexts): CsvFile {
  const payday = formatDateOrEmpty(record.fecha)
  const rate = record.puede_ver_impuestos ? record.alicuota_efectiva : null
  const heads = [t('settlement.head_type'), t('settlement.head_concept_or_slip'), t('an.detail'), t('an.date')]
  const summary = ['Resumen', joinWithDots(record.plataforma_nombre, settlementNumber(record)), record.comercio, payday]
  return {
    name: createCsvFileName('liquidacion', record.platform, settlementNumber(record)),
    lines: [
      [...heads, ...amountColumnTitles(t)],
      [...summary, formatDecimalCell(record.bruto), formatDecimalCell(rate), formatDecimalCell(record.neto)],
      ...visibleDeductions(record).map(({ concepto, categoria, jurisdiccion, base, alicuota, importe }) => [
        deductionCategoryLabel(categoria, t),
        concepto,
        jurisdiccion,
        payday,
        formatDecimalCell(base),
        formatDecimalCell(alicuota),
        formatDecimalCell(importe),
      ]),
      ...record.ventas.map(({ cupon, ext_id, comercio, tarjeta, cuotas, fecha, bruto }) => [
        'Venta',
        cupon || ext_id,
        joinWithDots(comercio, tarjeta, cuotas && `${cuotas}c`),
        formatDateOrEmpty(fecha),
        '',
        '',
        formatDecimalCell(bruto),
      ]),
    ],
  }
}
