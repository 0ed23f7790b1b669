/*
 * Builds the column definitions for a list of single card sales. The list is designed for two
 * layouts that switch at 640 pixels: above it, date, store, installments, settlement and amount
 * have their own columns; below it, only a merged date column and a merged amount column remain.
 * Wider lists also get the slip and platform columns. Small helpers for the store name, the
 * settlement badge and the amount are shared by both layouts, so a sale reads the same in each.
 */
import { joinWithDots } from '#base/text.ts'
import type { CardSaleRow } from '#core/api/cardSaleRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatPercent } from '#locale/formatNumbers.ts'
import { PlatformLines, renderPaymentCardTag } from '#workspaces/shared/analytics/tables/cells.tsx'
import type { ListColumn } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { cardSlipNumber, installmentLabel, isPaidInInstallments, type SalesTexts } from '../salesTexts.ts'

/** The list widths (in pixels) from which these columns are shown. A narrower list merges or hides them. */
const MIN_LIST_WIDTHS = { columns: 640, platform: 800, slip: 900 }

/**
 * A missing amount counts as 0 only for the color check, so it isn't red. formatMoney still
 * receives the original value and can tell missing from zero.
 */
const SaleAmount = ({ bruto }: Pick<CardSaleRow, 'bruto'>) => (
  <span className={classNames('font-semibold', (bruto ?? 0) < 0 && 'text-bad')}>{formatMoney(bruto)}</span>
)

/**
 * The texts come in as an argument, so no hook is called here. seesCosts only controls the
 * financing rate under the amount; the set of columns is the same either way.
 */
export function createSaleColumns(t: SalesTexts, seesCosts: boolean): Array<ListColumn<CardSaleRow>> {
  // `||` also replaces an empty store name, which `??` would let through.
  const storeName = ({ comercio }: CardSaleRow) => comercio || t('an.no_store')
  const renderSettledBadge = ({ liquidada }: CardSaleRow) => (
    <Pill tone={liquidada ? 'ok' : 'warn'}>{t(liquidada ? 'sales.is_settled' : 'sales.is_pending')}</Pill>
  )
  // Two columns spread this object and so share the key 'fecha'. Their shownFrom and shownBelow
  // use the same limit, so exactly one of them applies at a given width. `as const` keeps 'desc' a
  // literal type, which would otherwise widen to string. The amount below works the same way.
  const date = { key: 'fecha', header: t('an.date'), firstSort: 'desc', tabular: true } as const
  const amount = { key: 'bruto', header: t('sales.amount'), firstSort: 'desc', align: 'right' } as const

  return [
    {
      ...date,
      shownFrom: MIN_LIST_WIDTHS.columns,
      // The payment date is added only if it is known and differs from the sale date, so a sale
      // paid on the same day doesn't show the date twice.
      render: ({ fecha, fecha_pago: payday }) => (
        <TwoLines secondLine={payday && payday !== fecha && t('sales.paid_on', { date: formatDate(payday) })}>
          {formatDate(fecha)}
        </TwoLines>
      ),
    },
    {
      ...date,
      shownBelow: MIN_LIST_WIDTHS.columns,
      render: (sale) => (
        <div className="wrap-anywhere">
          {storeName(sale)}
          <div className="text-caption text-muted">{joinWithDots(formatDate(sale.fecha), sale.tarjeta)}</div>
        </div>
      ),
    },
    {
      key: 'plataforma',
      header: t('an.platform'),
      firstSort: 'asc',
      shownFrom: MIN_LIST_WIDTHS.platform,
      truncate: 192,
      render: ({ platform, plataforma_nombre: name, terminal }) => (
        <PlatformLines code={platform} name={name} secondLine={terminal && `T. ${terminal}`} />
      ),
    },
    {
      key: 'tarjeta',
      header: t('an.store_and_card'),
      firstSort: 'asc',
      shownFrom: MIN_LIST_WIDTHS.columns,
      truncate: 260,
      render: (sale) => <TwoLines secondLine={renderPaymentCardTag(sale.tarjeta)}>{storeName(sale)}</TwoLines>,
    },
    {
      key: 'cupon',
      header: t('sales.slip_and_batch'),
      shownFrom: MIN_LIST_WIDTHS.slip,
      tabular: true,
      // The batch and the code are taken out of the sale here, so cardSlipNumber gets the
      // remaining fields. Each label is built only if its value is present.
      render: ({ lote: batch, autorizacion: code, ...sale }) => (
        <TwoLines
          secondLine={joinWithDots(batch && t('sales.batch_short', { batch }), code && t('sales.authorized', { code }))}
        >
          {cardSlipNumber(sale)}
        </TwoLines>
      ),
    },
    {
      key: 'cuotas',
      header: t('sales.installments'),
      firstSort: 'desc',
      shownFrom: MIN_LIST_WIDTHS.columns,
      // A single payment gets stronger text, and an unknown number of installments loses the pill
      // background. `== null` covers both null and undefined.
      render: ({ cuotas }) => (
        <Pill
          tone={isPaidInInstallments(cuotas) ? 'accent' : 'neutral'}
          className={classNames(cuotas === 1 && 'text-ink', cuotas == null && 'bg-transparent')}
        >
          {installmentLabel(cuotas, t, 'sales.plan_tag')}
        </Pill>
      ),
    },
    { key: 'liquidada', header: t('sales.settlement'), shownFrom: MIN_LIST_WIDTHS.columns, render: renderSettledBadge },
    {
      ...amount,
      shownFrom: MIN_LIST_WIDTHS.columns,
      // The rate needs both the permission and a value above 0, so a null or zero rate adds no
      // second line.
      render: ({ alicuota_financiacion: rate, bruto }) => (
        <TwoLines secondLine={seesCosts && (rate ?? 0) > 0 && `Fin. ${formatPercent(rate)}`}>
          <SaleAmount bruto={bruto} />
        </TwoLines>
      ),
    },
    {
      ...amount,
      shownBelow: MIN_LIST_WIDTHS.columns,
      // The settlement column is hidden at this width, so its badge moves under the amount.
      render: (sale) => (
        <div className="grid justify-items-end gap-0.5">
          <SaleAmount bruto={sale.bruto} />
          {renderSettledBadge(sale)}
        </div>
      ),
    },
  ]
}
