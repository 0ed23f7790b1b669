import { joinWithDots } from '#base/text.ts'
import type { SettlementRow } from '#core/api/settlementRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import { FigureTooltip } from '#workspaces/shared/analytics/figures/FigureTooltip.tsx'
import { PlatformLines, RateOnGross, renderPaymentCardTag } from '#workspaces/shared/analytics/tables/cells.tsx'
import type { ListColumn } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { BankStatusBadge } from '#workspaces/shared/settlements/BankStatusBadge.tsx'
import { settlementNumber } from '#workspaces/shared/settlements/settlementLabels.ts'
import { type SettlementsTexts, useSettlementsTexts } from '../settlementsTexts.ts'

const DIFFERENCES = [
  { field: 'diferencia_cierre', label: 'settlements.mark_unbalanced', tip: 'settlements.tip_unbalanced', tone: 'bad' },
  { field: 'diferencia_ventas', label: 'settlements.mark_sales', tip: 'settlements.tip_sales', tone: 'warn' },
] as const

/** Shows the number of a settlement, with a badge for the more serious of its differences. */
function SettlementNumber({ row }: { row: SettlementRow }) {
  const t = useSettlementsTexts()
  const mark = DIFFERENCES.find(({ field }) => row[field] != null)
  return (
    <div className="flex flex-wrap items-center gap-x-1.5">
      <span className="wrap-anywhere min-w-12 tabular-nums">{settlementNumber(row)}</span>
      {mark && (
        <FigureTooltip
          tip={t(mark.tip, { amount: formatMoney(row[mark.field]) })}
          className="touch-target flex rounded-full"
        >
          <Pill tone={mark.tone}>{t(mark.label)}</Pill>
        </FigureTooltip>
      )}
    </div>
  )
}

type Permissions = { taxes: boolean; bank: boolean }

/**
 * Returns the list widths (in pixels) from which these columns are shown. In a narrower list, the open row still shows
 * their values.
 */
function minListWidths(sees: Permissions) {
  const columns = sees.bank ? 640 : 540
  return { columns, gross: columns + 110, platform: columns + 250, taxes: columns + 350 }
}

export function createSettlementColumns(t: SettlementsTexts, sees: Permissions): Array<ListColumn<SettlementRow>> {
  const minWidths = minListWidths(sees)
  const storeName = ({ comercio }: SettlementRow) => comercio || t('an.no_store')
  const saleCountText = ({ ventas_cantidad: n }: SettlementRow) =>
    n > 0 && t('settlements.slips', { n: formatNumber(n) })
  const renderNet = ({ neto }: SettlementRow) =>
    neto == null ? (
      <Pill tone="warn">{t('settlements.no_net')}</Pill>
    ) : (
      <span className="font-semibold">{formatMoney(neto)}</span>
    )
  const date = { key: 'fecha', header: t('an.date'), firstSort: 'desc', tabular: true } as const
  const figure = { firstSort: 'desc', align: 'right' } as const
  const net = { ...figure, key: 'neto', header: t('settlement.net') }

  const columns: Array<ListColumn<SettlementRow> | false> = [
    {
      ...date,
      shownFrom: minWidths.columns,
      render: ({ fecha, fecha_presentacion: day }) => (
        <TwoLines secondLine={day && day !== fecha && t('settlements.presented', { date: formatDate(day) })}>
          {formatDate(fecha)}
        </TwoLines>
      ),
    },
    {
      ...date,
      shownBelow: minWidths.columns,
      render: (row) => (
        <>
          <SettlementNumber row={row} />
          <div className="wrap-anywhere text-caption text-muted">
            {joinWithDots(formatDate(row.fecha), storeName(row))}
          </div>
        </>
      ),
    },
    {
      key: 'plataforma',
      header: t('an.platform'),
      firstSort: 'asc',
      shownFrom: minWidths.platform,
      truncate: 200,
      render: ({ platform, plataforma_nombre: name, banco }) => (
        <PlatformLines code={platform} name={name} secondLine={banco} />
      ),
    },
    {
      key: 'comercio',
      header: t('an.store_and_card'),
      shownFrom: minWidths.columns,
      truncate: 260,
      render: (row) => <TwoLines secondLine={renderPaymentCardTag(row.tarjeta)}>{storeName(row)}</TwoLines>,
    },
    {
      key: 'comprobante',
      header: t('settlement.statement'),
      shownFrom: minWidths.columns,
      render: (row) => (
        <>
          <SettlementNumber row={row} />
          <div className="text-caption text-muted">{saleCountText(row)}</div>
        </>
      ),
    },
    {
      ...figure,
      key: 'bruto',
      header: t('settlement.gross'),
      shownFrom: minWidths.gross,
      render: (row) => formatMoney(row.bruto),
    },
    sees.taxes && {
      ...figure,
      key: 'descuento',
      header: t('settlements.head_deducted'),
      shownFrom: minWidths.taxes,
      render: ({ total_descontado: total, comisiones: fees, impuestos: taxes }) => (
        <>
          <span>{formatMoney(total)}</span>
          <div className="text-caption text-muted @max-7xl:*:block @7xl:*:not-first:before:content-['_·_']">
            {fees != null && <span>{t('settlements.fees_short', { amount: formatMoney(fees) })}</span>}
            {taxes != null && <span>{t('settlements.taxes_short', { amount: formatMoney(taxes) })}</span>}
          </div>
        </>
      ),
    },
    sees.taxes && {
      ...figure,
      key: 'alicuota',
      header: t('settlement.head_rate'),
      shownFrom: minWidths.taxes,
      render: (row) => <RateOnGross rate={row.alicuota_efectiva} />,
    },
    { ...net, shownFrom: minWidths.columns, render: renderNet },
    {
      ...net,
      shownBelow: minWidths.columns,
      render: (row) => (
        <div className="grid justify-items-end gap-0.5">
          {renderNet(row)}
          {sees.bank && <BankStatusBadge status={row.estado_banco} />}
        </div>
      ),
    },
    sees.bank && {
      key: 'banco',
      header: t('settlements.head_bank'),
      align: 'center',
      shownFrom: minWidths.columns,
      render: (row) => <BankStatusBadge status={row.estado_banco} fecha={row.fecha_acreditacion} />,
    },
  ]
  // Remove the columns that the user may not see. They are `false`, or undefined if the server has not sent the
  // permission.
  return columns.flatMap((column) => column || [])
}
