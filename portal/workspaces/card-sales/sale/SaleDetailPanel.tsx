import { joinWithDots } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { CardSaleRow, SaleDetailRecord } from '#core/api/cardSaleRecords.ts'
import { formatDate, formatDateOrEmpty } from '#locale/formatDates.ts'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import {
  RecordFigure,
  RecordFigures,
  RecordLines,
  RecordPanel,
} from '#workspaces/shared/analytics/record/RecordPanel.tsx'
import { useRecordDetail } from '#workspaces/shared/analytics/record/useRecordDetail.ts'
import { Platform } from '#workspaces/shared/analytics/tables/cells.tsx'
import { cardSlipNumber, installmentLabel, useSalesTexts } from '../salesTexts.ts'
import { createSaleCsv, formatSaleForClipboard } from './saleExports.ts'

function LinkedSettlement({ settlement }: { settlement: SaleDetailRecord['liquidacion'] }) {
  const t = useSalesTexts()
  if (!settlement) {
    return (
      <RecordFigure wide label={t('sale.settlement')} className="text-warn">
        {t('sale.unsettled')}
      </RecordFigure>
    )
  }
  const { comprobante, ext_id, fecha, neto } = settlement
  return (
    <RecordFigure wide label={t('sale.settlement')} className="flex flex-wrap justify-between gap-x-4">
      <span>{joinWithDots(comprobante || ext_id, formatDateOrEmpty(fecha))}</span>
      {neto != null && <span className="text-ok">{t('sale.batch_net', { amount: formatMoney(neto) })}</span>}
    </RecordFigure>
  )
}

function SaleFigures({ sale, seesCosts }: { sale: SaleDetailRecord; seesCosts: boolean }) {
  const t = useSalesTexts()
  const { bruto, costo_financiero: cost, alicuota_financiacion: rate } = sale
  return (
    <RecordFigures>
      <RecordFigure label={t('sale.amount')} className={(bruto ?? 0) < 0 ? 'text-bad' : undefined}>
        {formatMoney(bruto)}
      </RecordFigure>
      <RecordFigure label={t('sale.financing')} note={sale.tipo_plan}>
        {installmentLabel(sale.cuotas, t, 'sale.plan')}
      </RecordFigure>
      {seesCosts && cost != null && (
        <RecordFigure
          label={t('sale.cost')}
          note={
            rate != null && <span className="text-accent">{t('sale.cost_rate', { rate: formatPercent(rate) })}</span>
          }
        >
          {formatMoney(cost)}
        </RecordFigure>
      )}
      <LinkedSettlement settlement={sale.liquidacion} />
    </RecordFigures>
  )
}

function OtherSalesOfSettlement({ sale }: { sale: SaleDetailRecord }) {
  const t = useSalesTexts()
  if (!sale.hermanas.length) return null
  return (
    <RecordLines title={t('sale.siblings', { n: formatNumber(sale.hermanas_cantidad) })}>
      <ul className="divide-y divide-line/60 tabular-nums">
        {sale.hermanas.map(({ ext_id, cupon, fecha, tarjeta, cuotas: n, bruto }) => (
          <li key={ext_id} className="flex items-baseline justify-between gap-3 px-3 py-1.5">
            <span className="flex min-w-0 flex-wrap items-baseline gap-x-2.5">
              {cupon || ext_id}
              <span className="text-caption text-muted">
                {joinWithDots(formatDateOrEmpty(fecha), tarjeta, n != null && t('sale.plan_short', { n }))}
              </span>
            </span>
            <span className="figures">{formatMoney(bruto)}</span>
          </li>
        ))}
      </ul>
    </RecordLines>
  )
}

type Props = { row: Pick<CardSaleRow, 'platform' | 'ext_id'>; sociedad?: string; puedeVerImpuestos: boolean }

export function SaleDetailPanel({ row: { platform, ext_id }, sociedad = '', puedeVerImpuestos }: Props) {
  const t = useSalesTexts()
  const query = useRecordDetail(['sales-detail', platform, ext_id, sociedad], (signal) =>
    apiClient.salesDetail({ platform, ext_id, sociedad }, signal),
  )
  return (
    <RecordPanel
      query={query}
      failed={t('sale.failed')}
      title={(sale) => (
        <Platform
          code={sale.platform}
          name={joinWithDots(sale.plataforma_nombre, `${t('sale.slip')} ${cardSlipNumber(sale)}`)}
        />
      )}
      facts={({ fecha, fecha_pago: payday, terminal, lote, autorizacion: code }) => [
        fecha && t('sale.sold_on', { date: formatDate(fecha) }),
        payday && payday !== fecha && t('sale.payday', { date: formatDate(payday) }),
        terminal && `Term. ${terminal}`,
        lote && `${t('sale.batch')} ${lote}`,
        code && t('sales.authorized', { code }),
      ]}
      copy={(sale) => formatSaleForClipboard(sale, t)}
      csv={(sale) => createSaleCsv(sale, t)}
    >
      {(sale) => (
        <>
          <SaleFigures sale={sale} seesCosts={puedeVerImpuestos} />
          <OtherSalesOfSettlement sale={sale} />
        </>
      )}
    </RecordPanel>
  )
}
