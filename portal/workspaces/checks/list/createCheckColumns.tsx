/*
 * Defines the columns of the check list for every width. Due date, counterparty and amount each
 * have two variants with the same key, of which the width selects one. As the list narrows, the
 * variants take over what the hidden columns showed, so a change to one column often needs a
 * matching change in another.
 */
import { joinWithDots } from '#base/text.ts'
import type { CheckRecord } from '#core/api/checkRecords.ts'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { platformInitials } from '#locale/platformLogos.ts'
import type { ListColumn } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { CheckDirectionBadge, CheckDueBadge, CheckStatusPill } from '../badges.tsx'
import { type CheckTexts, counterpartyOf, directionLabel, numberOrIdOfCheck } from '../checkLabels.ts'

/** The list widths (in pixels) from which these columns are shown. A narrower list merges or hides them. */
const MIN_WIDTHS = { columns: 560, status: 710, check: 900, bank: 1040 }
const LINE = 'flex items-center gap-1.5'

/** Shows a text that may be truncated, with the whole text as tooltip. */
const renderWithTooltip = (text: string | null) => text && <span title={text}>{text}</span>

export function createCheckColumns(t: CheckTexts): Array<ListColumn<CheckRecord>> {
  // Shared by both variants of the column. The key is also the sort key that buildChecksQuery
  // sends as `orden`, so it is not just a local name.
  const due = { key: 'fecha', header: t('chk.maturity'), firstSort: 'desc', tabular: true } as const
  const amount = { key: 'importe', header: t('chk.amount'), firstSort: 'desc', align: 'right' } as const

  // The issue date is left out if it equals the due date. For a check issued on 2026-06-18 and due
  // on 2026-07-18, the line has the issue date and '30d'.
  const formatTerm = ({ fecha, fecha_emision: issued, plazo_dias: days }: CheckRecord) =>
    joinWithDots(
      issued && issued !== fecha && t('chk.issued_on', { date: formatDate(issued) }),
      days != null && `${days}d`,
    )

  const renderAmount = ({ importe }: CheckRecord) => (
    <span className="whitespace-nowrap font-semibold">{formatMoney(importe)}</span>
  )

  // The icon carries a label because no other text in the cell says that the check is reconciled.
  const renderStatus = ({ estado_raw, estado_grupo, conciliado }: CheckRecord) => (
    <div className="flex @max-xl:max-w-32 max-w-40 items-center gap-1.5">
      <CheckStatusPill text={estado_raw} group={estado_grupo} />
      {conciliado && (
        <span role="img" title={t('chk.reconciled')} aria-label={t('chk.reconciled')} className="text-ok">
          <CheckIcon className="size-3.5" />
        </span>
      )}
    </div>
  )

  // The second line joins the direction, the document and the other party, as far as they are
  // known. The sample check gives 'Taller Sur' with '30-2' and 'Para: Insumos' below it. A dash
  // stands in when neither party is known.
  function renderCounterparty(check: CheckRecord, withDirection: boolean) {
    const { name, document, other } = counterpartyOf(check, t)
    const direction = withDirection && check.direccion && directionLabel(check.direccion, t)
    return (
      <TwoLines secondLine={renderWithTooltip(joinWithDots(direction, document, other))}>
        {renderWithTooltip(name) || MISSING}
      </TwoLines>
    )
  }
  const party = { key: 'contraparte', header: t('chk.counterparty'), truncate: 280 }

  // The two variants of a column must meet at the same width, or the list would show both or
  // neither. At 800 pixels it shows the due date with its term, the counterparty with the
  // direction, the status and the amount. At 500 only the narrow due date and the amount with the
  // status remain.
  return [
    {
      ...due,
      shownFrom: MIN_WIDTHS.columns,
      render: (check) => (
        <TwoLines secondLine={formatTerm(check)}>
          <span className={LINE}>
            {formatDate(check.fecha)} <CheckDueBadge check={check} />
          </span>
        </TwoLines>
      ),
    },
    {
      ...due,
      shownBelow: MIN_WIDTHS.columns,
      // Below 560 pixels there is no counterparty or check column, so this cell names the check by
      // its counterparty, or by its number if no party is known, and adds the direction.
      render: (check) => (
        <div className="wrap-anywhere">
          {counterpartyOf(check, t).name || numberOrIdOfCheck(check)}
          <div className="flex flex-wrap items-center gap-x-1.5 gap-y-0.5 text-caption text-muted">
            {formatDate(check.fecha)} <CheckDueBadge check={check} />
            <CheckDirectionBadge direction={check.direccion} />
          </div>
        </div>
      ),
    },
    {
      key: 'banco',
      header: t('chk.entity'),
      firstSort: 'asc',
      shownFrom: MIN_WIDTHS.bank,
      truncate: 220,
      // The second line holds the account and the issuing bank, and its tooltip gives both in full
      // when they are cut off.
      render: ({ platform, banco_nombre: name, cuenta, banco_emisor }) => (
        <div className="flex items-center gap-2">
          <PlatformBadge platform={platform} size={22} fallback={platformInitials(name)} />
          <TwoLines secondLine={renderWithTooltip(joinWithDots(cuenta, banco_emisor))}>{name}</TwoLines>
        </div>
      ),
    },
    {
      key: 'cheque',
      header: t('chk.check'),
      shownFrom: MIN_WIDTHS.check,
      tabular: true,
      // This column already shows the direction, so the counterparty variant for the same widths
      // leaves it out.
      render: (check) => (
        <div className="max-w-52">
          <TwoLines secondLine={renderWithTooltip(check.concepto)}>
            <span className={LINE}>
              <span className="truncate">{numberOrIdOfCheck(check)}</span>
              {check.tipo && <Pill className="h-4.5 px-1">{check.tipo}</Pill>}
              <CheckDirectionBadge direction={check.direccion} />
            </span>
          </TwoLines>
        </div>
      ),
    },
    { ...party, shownFrom: MIN_WIDTHS.check, render: (check) => renderCounterparty(check, false) },
    {
      ...party,
      shownFrom: MIN_WIDTHS.columns,
      shownBelow: MIN_WIDTHS.check,
      // The check column is hidden at these widths, so the direction moves here.
      render: (check) => renderCounterparty(check, true),
    },
    { key: 'estado', header: t('chk.status'), firstSort: 'asc', shownFrom: MIN_WIDTHS.status, render: renderStatus },
    { ...amount, shownFrom: MIN_WIDTHS.status, render: renderAmount },
    {
      ...amount,
      shownBelow: MIN_WIDTHS.status,
      // Below 710 pixels the status column is hidden, so the status goes under the amount.
      render: (check) => (
        <div className="grid justify-items-end gap-0.5">
          {renderAmount(check)}
          {renderStatus(check)}
        </div>
      ),
    },
  ]
}
