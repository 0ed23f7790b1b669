/*
 * Describes how one card sale is laid out in a list of expandable rows, as an array of columns
 * with width limits. Cells fold together when space runs out: under 640 pixels the store and card
 * join the date, and the settlement state joins the amount. The platform needs 800 pixels and the
 * slip 960. The store and state helpers are defined once inside the function because both the wide
 * and the narrow cells use them.
 */
import { joinFacts } from '#base/text.ts'
import type { CardSaleRow } from '#core/api/cardSaleRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatPercent } from '#locale/formatNumbers.ts'
import { PlatformLines } from '#workspaces/shared/analytics/tables/cells.tsx'
import type { ListColumn } from '#workspaces/shared/analytics/tables/OpenRowList.tsx'
import { installmentLabel, isFinanced, type SalesTexts, slipOf } from '../salesTexts.ts'

/** The list widths in pixels from which there is space for another column. */
const ROOM = { columns: 640, platform: 800, slip: 960 }

/**
 * Only an amount below zero turns red. Null is treated as 0 in that test but is formatted as it
 * is.
 */
const Amount = ({ bruto }: Pick<CardSaleRow, 'bruto'>) => (
  <span className={classNames('font-semibold', (bruto ?? 0) < 0 && 'text-bad')}>{formatMoney(bruto)}</span>
)

/**
 * Columns that sort by the same field have the same key, even though they render different cells.
 * A change to one of the pair usually has to be made in the other, or the wide and narrow lists
 * will differ.
 */
export function saleColumns(t: SalesTexts, seesCosts: boolean): Array<ListColumn<CardSaleRow>> {
  const storeOf = ({ comercio }: CardSaleRow) => comercio || t('an.no_store')
  // The same function is the render of the settlement column and a part of the narrow amount cell.
  // Anything but a truthy liquidada is shown as pending.
  const stateOf = ({ liquidada }: CardSaleRow) => (
    <Pill tone={liquidada ? 'ok' : 'warn'}>{t(liquidada ? 'sales.is_settled' : 'sales.is_pending')}</Pill>
  )
  // Holds what the wide and narrow date columns have in common; each adds its own width limit and
  // render. Without `as const`, firstSort would have the type string and no longer fit the allowed
  // values.
  const date = { key: 'fecha', header: t('an.date'), firstSort: 'desc', tabular: true } as const
  const amount = { key: 'bruto', header: t('sales.amount'), firstSort: 'desc', align: 'right' } as const

  return [
    {
      ...date,
      shownFrom: ROOM.columns,
      // The raw dates are compared, before formatting. The second line appears only for a payment
      // date that is present and different.
      render: ({ fecha, fecha_pago: payday }) => (
        <TwoLines secondLine={payday && payday !== fecha && t('sales.paid_on', { date: formatDate(payday) })}>
          {formatDate(fecha)}
        </TwoLines>
      ),
    },
    {
      ...date,
      shownBelow: ROOM.columns,
      // Store names can be long, so the text may break anywhere instead of widening a narrow list.
      render: (sale) => (
        <div className="wrap-anywhere">
          {storeOf(sale)}
          <div className="text-caption text-muted">{joinFacts(formatDate(sale.fecha), sale.tarjeta)}</div>
        </div>
      ),
    },
    {
      key: 'plataforma',
      header: t('an.platform'),
      firstSort: 'asc',
      shownFrom: ROOM.platform,
      truncate: 192,
      // The terminal line is left out if there is no terminal, so that "T." never stands alone.
      render: ({ platform, plataforma_nombre: name, terminal }) => (
        <PlatformLines code={platform} name={name} secondLine={terminal && `T. ${terminal}`} />
      ),
    },
    {
      key: 'tarjeta',
      header: t('an.store_and_card'),
      firstSort: 'asc',
      shownFrom: ROOM.columns,
      truncate: 260,
      render: (sale) => <TwoLines secondLine={sale.tarjeta}>{storeOf(sale)}</TwoLines>,
    },
    {
      key: 'cupon',
      header: t('sales.slip_and_batch'),
      shownFrom: ROOM.slip,
      tabular: true,
      // slipOf receives the sale without lote and autorizacion, which are shown on the second line
      // instead. If one of them is missing, only the other gets a label.
      render: ({ lote: batch, autorizacion: code, ...sale }) => (
        <TwoLines
          secondLine={joinFacts(batch && t('sales.batch_short', { batch }), code && t('sales.authorised', { code }))}
        >
          {slipOf(sale)}
        </TwoLines>
      ),
    },
    {
      key: 'cuotas',
      header: t('sales.instalments'),
      firstSort: 'desc',
      shownFrom: ROOM.columns,
      // Three cases look different: several installments get the accent tone, exactly 1 stays
      // neutral with darker text, and an unknown number has no background.
      render: ({ cuotas }) => (
        <Pill
          tone={isFinanced(cuotas) ? 'accent' : 'neutral'}
          className={classNames(cuotas === 1 && 'text-ink', cuotas == null && 'bg-transparent')}
        >
          {installmentLabel(cuotas, t, 'sales.plan_tag')}
        </Pill>
      ),
    },
    { key: 'liquidada', header: t('sales.settlement'), shownFrom: ROOM.columns, render: stateOf },
    {
      ...amount,
      shownFrom: ROOM.columns,
      // For a user without seesCosts the rate is dropped even if the sale has one. With the
      // permission, a rate of 0 or null is still left out.
      render: ({ alicuota_financiacion: rate, bruto }) => (
        <TwoLines secondLine={seesCosts && (rate ?? 0) > 0 && `Fin. ${formatPercent(rate)}`}>
          <Amount bruto={bruto} />
        </TwoLines>
      ),
    },
    {
      ...amount,
      shownBelow: ROOM.columns,
      // Below the limit there is no settlement column, so this is where the state can be seen.
      render: (sale) => (
        <div className="grid justify-items-end gap-0.5">
          <Amount bruto={sale.bruto} />
          {stateOf(sale)}
        </div>
      ),
    },
  ]
}
