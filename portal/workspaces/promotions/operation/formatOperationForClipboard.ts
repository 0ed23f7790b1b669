/*
 * Builds the text for copying one operation. It takes the plan, costs and rate from the table row
 * and the rest from the loaded sale, and puts them in a fixed order.
 */
import type { SaleDetailRecord } from '#core/api/cardSaleRecords.ts'
import type { PromotedSaleRow } from '#core/api/promotionRecords.ts'
import {
  type CopiedField,
  formatDecimalCell,
  formatRecordForClipboard,
} from '#workspaces/shared/analytics/record/exports.ts'
import type { PromotionsTexts } from '../promotionsTexts.ts'

/** Formats an operation for the clipboard as titles and values. Costs keep the sign that the server sent. */
export function formatOperationForClipboard(row: PromotedSaleRow, sale: SaleDetailRecord, t: PromotionsTexts): string {
  // The amounts are passed on unformatted, and only the rate is turned into a decimal text here.
  const costs: CopiedField[] = [
    [t('promo.copy_financing'), row.costo_financiero],
    [t('promo.head_vat'), row.iva_costo_financiero],
    [t('promo.part_td'), row.tasa_directa],
    [t('promo.head_rate'), formatDecimalCell(row.alicuota_efectiva)],
  ]
  // The slip falls back to the receipt number and then to the sale's id. `||` also skips an empty
  // text. The costs come last and are left out if the sale doesn't permit them.
  const fields: CopiedField[] = [
    [t('an.platform'), sale.plataforma_nombre],
    [t('an.date'), sale.fecha],
    [t('promo.plan'), row.plan_nombre],
    [t('an.card'), sale.tarjeta],
    [t('promo.copy_installments'), sale.cuotas],
    [t('promo.slip'), sale.cupon || sale.comprobante || sale.ext_id],
    [t('an.store'), sale.comercio],
    [t('promo.gross'), sale.bruto],
    ...(sale.puede_ver_impuestos ? costs : []),
  ]
  return formatRecordForClipboard(fields)
}
