/*
 * Shows the utility bills as a table in a card. The columns depend on the measured width of the
 * card, not of the window: details that do not fit move below another value or are left to the
 * drawer. The state of the query decides whether a skeleton, an error, an empty text or the table
 * is shown. Opening a row passes only its key to the parent, which looks up the bill.
 */
import { useElementWidth } from '#base/useElementSize.ts'
import type { UtilityBill } from '#core/api/billRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { Platform } from '../shared/analytics/tables/cells.tsx'
import { RecordTable, TwoLineCell } from '../shared/page/RecordTable.tsx'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import { type UtilityBills, utilityBillKey } from './useUtilityBills.ts'
import { formatBillCount, StatePill, type UtilitiesTexts, useUtilitiesTexts } from './utilityLabels.tsx'

/**
 * The card widths (in pixels) from which these columns are shown. In a narrower card, they would push the amount out of
 * view.
 */
const MIN_WIDTHS: Record<string, number> = { emision: 690, cliente: 860 }

/**
 * Shared by the wide and the narrow columns, as is `renderTotal`, so that both layouts show these
 * values alike.
 */
const renderProvider = ({ empresa, nombre }: UtilityBill) => <Platform code={empresa} name={nombre} size={18} />
const renderTotal = ({ total }: UtilityBill) => <span className="figures font-semibold">{formatMoney(total)}</span>

/**
 * Returns all columns, even those that do not fit; the caller filters them. `fits` is needed here
 * only to decide where the client goes.
 */
const createUtilityBillColumns = (t: UtilitiesTexts, fits: (key: string) => boolean): Columns<UtilityBill> => [
  {
    key: 'empresa',
    header: t('sp.empresa'),
    // When the client column is hidden, the client moves below the provider's name instead of
    // disappearing.
    render: (bill) => <TwoLineCell secondLine={!fits('cliente') && bill.cliente}>{renderProvider(bill)}</TwoLineCell>,
  },
  {
    key: 'numero',
    header: t('sp.comprobante'),
    align: 'right',
    render: ({ numero }) => <span className="figures">{numero}</span>,
  },
  {
    key: 'cliente',
    header: t('sp.cliente'),
    truncate: 180,
    tabular: true,
    // `||` also replaces an empty string, which `??` would leave as a blank cell.
    render: ({ cliente }) => cliente || MISSING,
  },
  {
    key: 'emision',
    header: t('sp.emision'),
    tabular: true,
    render: ({ emision }) => <span className="text-muted">{formatDate(emision)}</span>,
  },
  {
    key: 'vencimiento',
    header: t('sp.vencimiento'),
    tabular: true,
    render: ({ vencimiento, estado }) => (
      <span className="flex items-center gap-2">
        {formatDate(vencimiento)} <StatePill state={estado} />
      </span>
    ),
  },
  { key: 'total', header: t('sp.total'), align: 'right', render: renderTotal },
]

/**
 * Two columns with two lines each: the due date goes below the provider and the state below the
 * amount.
 */
const createNarrowUtilityColumns = (t: UtilitiesTexts): Columns<UtilityBill> => [
  {
    key: 'empresa',
    header: t('sp.empresa'),
    render: (bill) => <TwoLineCell secondLine={formatDate(bill.vencimiento)}>{renderProvider(bill)}</TwoLineCell>,
  },
  {
    key: 'total',
    header: t('sp.total'),
    align: 'right',
    render: (bill) => <TwoLineCell secondLine={<StatePill state={bill.estado} />}>{renderTotal(bill)}</TwoLineCell>,
  },
]

type Props = { list: UtilityBills; onOpen: (key: string) => void; className: string }

export function UtilityBillsCard({ list: { bills, isFiltered, clear }, onOpen, className }: Props) {
  const t = useUtilitiesTexts()
  // The measured element surrounds `ScreenState`, so it exists while the skeleton is shown and the
  // width can be known before the bills arrive.
  const [box, width] = useElementWidth()
  // Until the width is known, all columns count as fitting. A column without an entry in
  // `MIN_WIDTHS` fits at any width. At 800 pixels, `emision` (690) is shown and `cliente` (860) is
  // not.
  const fits = (key: string) => !width || width >= (MIN_WIDTHS[key] ?? 0)
  const billList = bills.data
  // The count is that of all matching bills, not only the listed ones. After a failed first load
  // there is neither a count nor the loading text.
  const description = billList ? formatBillCount(billList.total, t) : bills.isFetching && t('utilities.loading')
  // The row `id` must come from `utilityBillKey`, because the page compares the key it gets from
  // `onOpen` with the same function. While other filters load, the rows are placeholder data and
  // `Refreshing` marks them. The line at the bottom appears only if the response lists fewer bills
  // than its total.
  return (
    <TitledCard title={t('sp.titulo')} description={description} className={className}>
      <div ref={box}>
        <ScreenState
          keepsData
          query={bills}
          loading={<TableSkeleton rows={6} cols={5} />}
          isEmpty={({ facturas }) => !facturas.length}
          empty={t('sp.sin_facturas')}
          emptyAction={
            isFiltered && (
              <ActionButton type="button" onClick={clear}>
                {t('utilities.see_all')}
              </ActionButton>
            )
          }
        >
          {({ facturas, total }) => (
            <Refreshing active={bills.isPlaceholderData}>
              <RecordTable
                label={t('sp.titulo')}
                rows={facturas.map((bill) => ({ ...bill, id: utilityBillKey(bill) }))}
                columns={createUtilityBillColumns(t, fits).filter(({ key }) => fits(key))}
                narrowColumns={createNarrowUtilityColumns(t)}
                onOpen={onOpen}
              />
              {total > facturas.length && (
                <p className="border-t px-4.5 py-3 text-muted text-note">
                  {t('sp.mostrar_n')} {formatNumber(facturas.length)} {t('sp.de')} {formatNumber(total)}
                </p>
              )}
            </Refreshing>
          )}
        </ScreenState>
      </div>
    </TitledCard>
  )
}
