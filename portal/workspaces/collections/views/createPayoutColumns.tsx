/*
 * Defines the columns of the payout list for wide and narrow lists. The day and the net each exist
 * twice, with the same key but opposite width limits, so one of the two is shown and sorting by
 * that key works in both layouts. In a narrow list, the day column takes in the platform,
 * statement number and store, and the net column takes in the bank status.
 */
import { joinWithDots } from '#base/text.ts'
import type { PayoutRow } from '#core/api/collectionRecords.ts'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { PlatformLines } from '#workspaces/shared/analytics/tables/cells.tsx'
import type { ListColumn } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { BankStatusBadge } from '#workspaces/shared/settlements/BankStatusBadge.tsx'
import { settlementNumber } from '#workspaces/shared/settlements/settlementLabels.ts'
import { type CollectionsTexts, useCollectionsTexts } from '../collectionsTexts.ts'

/**
 * The list widths (in pixels) from which these columns are shown. In a narrower list, the open row still shows their
 * values.
 */
const MIN_LIST_WIDTHS = { columns: 640, store: 780, gross: 900 }

/**
 * A payout without a status gets the missing sign instead of a badge. The label key is built from
 * the status, so each known status needs a `collections.bank_…` text.
 */
function PayoutStatusBadge({ status }: { status: PayoutRow['estado_banco'] }) {
  const t = useCollectionsTexts()
  if (!status) return <span className="text-muted">{MISSING}</span>
  return <BankStatusBadge status={status} labelOf={(known) => t(`collections.bank_${known}`)} />
}

/**
 * `seesBank` has to be checked in two places: for the separate bank column and for the badge under
 * the net in a narrow list. Dropping either check would show the bank status to users without that
 * right.
 */
export function createPayoutColumns(t: CollectionsTexts, seesBank: boolean): Array<ListColumn<PayoutRow>> {
  const renderNet = ({ neto }: PayoutRow) => <span className="font-semibold">{formatMoney(neto)}</span>
  // `||` also catches an empty store name, which `??` would let through as a blank line.
  const storeName = ({ comercio }: PayoutRow) => comercio || t('collections.no_branch')
  // The shared parts of the day and net columns are kept here, so that both width variants have
  // the same key, heading and first sort direction.
  const payday = { key: 'fecha', header: t('collections.head_payday'), firstSort: 'desc', tabular: true } as const
  const net = { key: 'neto', header: t('collections.head_net'), firstSort: 'desc', align: 'right' } as const
  const bank: ListColumn<PayoutRow> = {
    key: 'banco',
    header: t('collections.head_bank'),
    shownFrom: MIN_LIST_WIDTHS.columns,
    // The second line depends on the day of the credit. Without that day, the bank's name is not
    // shown either.
    render: ({ estado_banco, fecha_acreditacion: day, banco_acreditado }) => (
      <TwoLines secondLine={day && joinWithDots(formatDate(day), banco_acreditado)}>
        <PayoutStatusBadge status={estado_banco} />
      </TwoLines>
    ),
  }
  // A list 700 pixels wide shows the day, statement, net and, if allowed, bank columns. The store
  // joins from 780 and the gross from 900.
  return [
    {
      ...payday,
      shownFrom: MIN_LIST_WIDTHS.columns,
      // The day of presentation is added only if it differs from the payday, so the same date is
      // not printed twice.
      render: ({ fecha, fecha_presentacion: day }) => (
        <TwoLines secondLine={day && day !== fecha && t('collections.presented', { date: formatDate(day) })}>
          {formatDate(fecha)}
        </TwoLines>
      ),
    },
    {
      ...payday,
      shownBelow: MIN_LIST_WIDTHS.columns,
      render: (row) => (
        <div className="wrap-anywhere">
          {joinWithDots(row.plataforma_nombre, settlementNumber(row))}
          <div className="text-caption text-muted">{joinWithDots(formatDate(row.fecha), storeName(row))}</div>
        </div>
      ),
    },
    {
      key: 'plataforma',
      header: t('collections.head_statement'),
      firstSort: 'desc',
      shownFrom: MIN_LIST_WIDTHS.columns,
      truncate: 240,
      render: (row) => (
        <PlatformLines code={row.platform} name={row.plataforma_nombre} secondLine={settlementNumber(row)} />
      ),
    },
    {
      key: 'comercio',
      header: t('collections.head_branch_card'),
      shownFrom: MIN_LIST_WIDTHS.store,
      truncate: 280,
      render: (row) => (
        <TwoLines secondLine={joinWithDots(row.tarjeta || MISSING, row.banco)}>{storeName(row)}</TwoLines>
      ),
    },
    {
      key: 'bruto',
      header: t('collections.gross'),
      firstSort: 'desc',
      align: 'right',
      shownFrom: MIN_LIST_WIDTHS.gross,
      render: ({ bruto }) => formatMoney(bruto),
    },
    { ...net, shownFrom: MIN_LIST_WIDTHS.columns, render: renderNet },
    {
      ...net,
      shownBelow: MIN_LIST_WIDTHS.columns,
      render: (row) => (
        <div className="grid justify-items-end gap-0.5">
          {renderNet(row)}
          {seesBank && <PayoutStatusBadge status={row.estado_banco} />}
        </div>
      ),
    },
    ...(seesBank ? [bank] : []),
  ]
}
