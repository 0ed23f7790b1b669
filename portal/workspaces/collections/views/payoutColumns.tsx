/*
 * Defines payout columns for a table that keeps its columns at every width and only moves the net.
 * The net definition is placed twice with opposite limits around `NARROW`, so it appears once,
 * either right after the day or after the gross. The bank column is added last and depends on the
 * caller's right to see bank data.
 */
import { joinFacts } from '#base/text.ts'
import type { PayoutRow } from '#core/api/collectionRecords.ts'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { platformInitials } from '#locale/kind.ts'
import type { ListColumn } from '#workspaces/shared/analytics/tables/OpenRowList.tsx'
import { BankStatusBadge } from '#workspaces/shared/settlements/BankStatusBadge.tsx'
import { statementOf } from '#workspaces/shared/settlements/settlementWords.ts'
import { type CollectionsTexts, useCollectionsTexts } from '../collectionsTexts.ts'

/** Below this width the table scrolls far sideways, so the net stands next to the day, in sight. */
const NARROW = 640

/**
 * The check for an empty status comes first, because the text key is built from the status and
 * there is no text to look up without one.
 */
function PayoutStatusBadge({ status }: { status: PayoutRow['estado_banco'] }) {
  const t = useCollectionsTexts()
  if (!status) return <span className="text-muted">{MISSING}</span>
  return <BankStatusBadge status={status} wordOf={(known) => t(`collections.bank_${known}`)} />
}

export function payoutColumns(t: CollectionsTexts, seesBank: boolean): Array<ListColumn<PayoutRow>> {
  // Both places of the net share this object, so the key, and with it the sort order, stays the
  // same when the width crosses the limit.
  const net: ListColumn<PayoutRow> = {
    key: 'neto',
    header: t('collections.head_net'),
    firstSort: 'desc',
    align: 'right',
    render: ({ neto }) => <span className="font-semibold">{formatMoney(neto)}</span>,
  }
  const bank: ListColumn<PayoutRow> = {
    key: 'banco',
    header: t('collections.head_bank'),
    // The bank's name appears only together with the day of the credit. If the day is missing, the
    // second line is left out.
    render: ({ estado_banco, fecha_acreditacion: day, banco_acreditado }) => (
      <TwoLines under={day && joinFacts(formatDate(day), banco_acreditado)}>
        <PayoutStatusBadge status={estado_banco} />
      </TwoLines>
    ),
  }
  // Below 640 pixels the order is day, net, statement, store, gross. From 640 on it is day,
  // statement, store, gross, net.
  return [
    {
      key: 'fecha',
      header: t('collections.head_payday'),
      firstSort: 'desc',
      tabular: true,
      // A presentation on the payday itself adds no second line, since it would repeat the date
      // above.
      render: ({ fecha, fecha_presentacion: day }) => (
        <TwoLines under={day && day !== fecha && t('collections.presented', { date: formatDate(day) })}>
          {formatDate(fecha)}
        </TwoLines>
      ),
    },
    { ...net, shownBelow: NARROW },
    {
      key: 'plataforma',
      header: t('collections.head_statement'),
      firstSort: 'desc',
      truncate: 240,
      // The initials of the platform's name are handed over as the badge's fallback.
      render: (row) => (
        <div className="flex items-center gap-2">
          <PlatformBadge platform={row.platform} size={22} fallback={platformInitials(row.plataforma_nombre)} />
          <TwoLines under={statementOf(row)}>{row.plataforma_nombre}</TwoLines>
        </div>
      ),
    },
    {
      key: 'comercio',
      header: t('collections.head_branch_card'),
      truncate: 280,
      // An empty card becomes the missing sign and an empty store gets its own text, so neither
      // line starts blank.
      render: ({ comercio, tarjeta, banco }) => (
        <TwoLines under={joinFacts(tarjeta || MISSING, banco)}>{comercio || t('collections.no_branch')}</TwoLines>
      ),
    },
    {
      key: 'bruto',
      header: t('collections.gross'),
      firstSort: 'desc',
      align: 'right',
      render: ({ bruto }) => formatMoney(bruto),
    },
    { ...net, shownFrom: NARROW },
    ...(seesBank ? [bank] : []),
  ]
}
