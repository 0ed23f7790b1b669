import type { SaleDetailRecord, SaleSiblingRow } from '#core/api/cardSaleRecords.ts'
import { formatDateOrEmpty } from '#locale/formatDates.ts'
import {
  type CopiedField,
  type CsvFile,
  createCsvFileName,
  formatDecimalCell,
  formatRecordForClipboard,
} from '#workspaces/shared/analytics/record/exports.ts'
import { cardSlipNumber, type SalesTexts } from '../salesTexts.ts'

/**
 * Formats a sale for the clipboard as titles and values. The texts in the cells are not translated, so that spreadsheet
 * formulas work for all colleagues.
 */
export function formatSaleForClipboard(sale: SaleDetailRecord, t: SalesTexts): string {
  const { liquidacion: settlement, costo_financiero: cost, alicuota_financiacion: rate } = sale
  const costs: CopiedField[] = [
    [t('sale.head_cost'), formatDecimalCell(cost)],
    [t('sale.head_rate'), rate == null ? '' : `${formatDecimalCell(rate)}%`],
  ]
  const fields: CopiedField[] = [
    [t('an.platform'), sale.plataforma_nombre],
    [t('an.date'), sale.fecha],
    [t('sale.slip'), cardSlipNumber(sale)],
    [t('an.store'), sale.comercio],
    [t('an.card'), sale.tarjeta],
    [t('sales.installments'), sale.cuotas],
    [t('sale.batch'), sale.lote],
    [t('sale.head_authorization'), sale.autorizacion],
    [t('sale.head_gross'), formatDecimalCell(sale.bruto)],
    ...(sale.puede_ver_impuestos && cost != null ? costs : []),
    [
      t('sales.settlement'),
      settlement ? `${settlement.comprobante || settlement.ext_id} (${settlement.fecha ?? ''})` : 'Pendiente',
    ],
  ]
  return formatRecordForClipboard(fields)
}

const createSaleCsvRow = (rowType: string, sale: SaleSiblingRow) => [
  rowType,
  cardSlipNumber(sale),
  formatDateOrEmpty(sale.fecha),
  sale.tarjeta,
  sale.cuotas,
  formatDecimalCell(sale.bruto),
]

/** Returns the CSV file with the sale, followed by the other sales of its settlement. */
export const createSaleCsv = (sale: SaleDetailRecord, t: SalesTexts): CsvFile => ({
  name: createCsvFileName('venta', sale.platform, sale.cupon || sale.ext_id),
  lines: [
    [t('sale.head_type'), t('sale.slip'), t('an.date'), t('an.card'), t('sales.installments'), t('sales.amount')],
    createSaleCsvRow('Operación', sale),
    ...sale.hermanas.map((other) => createSaleCsvRow('Mismo lote', other)),
  ],
})
