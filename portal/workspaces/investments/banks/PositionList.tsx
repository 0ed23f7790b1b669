/*
 * Shows the positions as a sortable list whose rows open to a detail panel. Neither sorting nor
 * opening is handled here: both go to the shared controls, the sort becomes part of the next
 * request, and the rows are shown in the order received. Columns appear by the width of the list,
 * and on a narrow list the bank's name moves under the instrument.
 */
import { useMemo } from 'react'
import type { InvestmentPosition, InvestmentsWorkspaceData } from '#core/api/investmentRecords.ts'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import { platformInitials } from '#locale/platformLogos.ts'
import { platformRowKey } from '#workspaces/shared/analytics/data/createPaging.ts'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { formatSignedPercent, gainOrLossStyle } from '#workspaces/shared/analytics/figures/changes.ts'
import { ExpandableRowList, type ListColumn } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { InvestmentPositionDetail } from './InvestmentPositionDetail.tsx'
import type { InvestmentControls } from './investmentControls.ts'
import { formatFundUnits, formatPortfolioShare, type InvestmentTexts, useInvestmentTexts } from './investmentLabels.ts'

/**
 * The list widths (in pixels) from which these columns are shown. A narrower list shows only the name and the value.
 */
const MIN_WIDTHS = { bank: 620, units: 900 }

/**
 * Prefers the return, colored as a gain or loss, and shows the annual rate only if there is no
 * return. A null return with a `tna` of 35.5 gives "35,5% TNA", while a return of 0 is shown as a
 * return.
 */
function Yield({ position: { rendimiento, tna } }: { position: InvestmentPosition }) {
  if (rendimiento == null && tna != null) return `${formatNumber(tna, 2)}% TNA`
  return <span className={gainOrLossStyle(rendimiento).className}>{formatSignedPercent(rendimiento, 2)}</span>
}

/**
 * The keys double as sort keys: the chosen one is sent to the server as `orden`, so renaming a
 * column here changes the request. `valor` is also the key of the initial sort.
 */
const createPositionColumns = (t: InvestmentTexts, currency: string): Array<ListColumn<InvestmentPosition>> => [
  {
    key: 'banco',
    header: t('invest.bank'),
    firstSort: 'asc',
    shownFrom: MIN_WIDTHS.bank,
    // The initials of the bank's name are the fallback for the platform's badge.
    render: ({ platform, banco_nombre: name, cuenta }) => (
      <div className="flex max-w-52 items-center gap-2">
        <PlatformBadge platform={platform} size={22} fallback={platformInitials(name)} />
        <TwoLines secondLine={cuenta}>{name}</TwoLines>
      </div>
    ),
  },
  {
    key: 'fondo',
    header: t('invest.instrument'),
    firstSort: 'asc',
    // The 620 in the class below must equal `MIN_WIDTHS.bank`. From that width the bank has its
    // own column and its name is hidden here; with different numbers, the name would show twice or
    // not at all at some widths. Tailwind needs the class written out in full, so it can't be
    // built from the constant.
    render: ({ fondo, clase, vigente, vencimiento, banco_nombre }) => (
      <>
        <div className="wrap-anywhere flex flex-wrap items-center gap-x-2">
          {fondo} {clase && <Pill tone={vigente ? 'neutral' : 'warn'}>{clase}</Pill>}
        </div>
        <div className="flex flex-wrap gap-x-2 text-caption text-muted">
          <span className="@min-[620px]:hidden">{banco_nombre}</span>
          {vencimiento && <span>{t('invest.due', { date: formatDate(vencimiento) })}</span>}
        </div>
      </>
    ),
  },
  {
    key: 'cuotapartes',
    header: t('invest.units'),
    firstSort: 'desc',
    align: 'right',
    shownFrom: MIN_WIDTHS.units,
    render: ({ cuotapartes }) => formatFundUnits(cuotapartes),
  },
  {
    key: 'precio',
    header: t('invest.price_head'),
    align: 'right',
    shownFrom: MIN_WIDTHS.units,
    render: ({ valor_cuotaparte }) => formatFundUnits(valor_cuotaparte),
  },
  {
    key: 'rendimiento',
    header: t('invest.return_head'),
    firstSort: 'desc',
    align: 'right',
    shownFrom: MIN_WIDTHS.bank,
    render: (position) => <Yield position={position} />,
  },
  {
    key: 'valor',
    header: t('invest.valuation'),
    firstSort: 'desc',
    align: 'right',
    // The share is tested against null, so a share of 0 still gets its second line. The amount is
    // in the active currency, which the position itself does not decide.
    render: ({ valor, pct_cartera: share }) => (
      <TwoLines secondLine={share != null && formatPortfolioShare(share)}>
        <span className="font-semibold">{formatMoney(valor, currency)}</span>
      </TwoLines>
    ),
  },
]

type Props = {
  data: InvestmentsWorkspaceData
  controls: InvestmentControls
  change: ChangeControls<InvestmentControls>
}

/**
 * `open` lives in the controls and not in the list, so that a change of the section's filters can
 * close the position. It holds a key made by `platformRowKey`, which must stay the same function
 * for rows and controls.
 */
export function PositionList({ data: { posiciones, moneda_activa: currency }, controls, change }: Props) {
  const t = useInvestmentTexts()
  // Keeps the same column array between renders, for instance while the user types in the search
  // box, until the texts or the currency change.
  const columns = useMemo(() => createPositionColumns(t, currency), [t, currency])
  return (
    <ExpandableRowList
      label={t('invest.tab_posiciones')}
      columns={columns}
      rows={posiciones}
      rowKey={platformRowKey}
      nameOf={({ fondo }) => fondo}
      sort={controls.sort}
      onSort={(sort) => change({ sort })}
      open={controls.open}
      onOpen={(open) => change({ open })}
      detail={(position) => <InvestmentPositionDetail position={position} currency={currency} />}
      empty={t('invest.no_positions')}
    />
  )
}
