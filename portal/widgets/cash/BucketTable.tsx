import { Fragment, useState } from 'react'
import type { TreasuryProjectionData } from '#core/api/treasuryRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import { ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import type { Units } from '#locale/money.ts'
import { financeTexts } from '#locale/texts/finance.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { MovementList } from './MovementList.tsx'
import { formatBucketDates, formatPesos, hasBalance } from './projectionRules.ts'
import '#kit/table/DataTable.css'

const AmountCell = ({ amount, tone }: { amount: Units; tone: string }) => (
  <td data-align="right" className={amount ? tone : 'text-muted'}>
    {amount ? formatPesos(amount) : MISSING}
  </td>
)

/**
 * The projection by day or week. Not a `DataTable`, because below a row there can be a list of movements that spans all
 * columns.
 */
export function BucketTable({ caja }: { caja: TreasuryProjectionData }) {
  const t = useTexts(financeTexts, widgetTexts)
  const [expandedBucket, setExpandedBucket] = useState<string>()
  const heads = [t('f.in'), t('f.out'), t('cash.net'), ...(hasBalance(caja) ? [t('f.balance')] : [])]
  return (
    <div
      ref={shadeScrollEdges}
      className="data-more-below:mask-b-from-85% -mx-3 max-h-120 overflow-auto print:mask-none print:max-h-none"
    >
      <table aria-label={t('cash.tab_flow')} className="data-table sticky-head figures min-w-135">
        <thead>
          <tr>
            <th>{t(caja.agrupar === 'semana' ? 'f.week' : 'w.date')}</th>
            {heads.map((head) => (
              <th key={head} data-align="right">
                {head}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {caja.tramos.map((bucket) => {
            const { desde, neto, saldo, movimientos } = bucket
            const canExpand = Boolean(movimientos?.length)
            const isExpanded = canExpand && desde === expandedBucket
            return (
              <Fragment key={desde}>
                {/* Handles clicks anywhere in the row. The button in the row needs no handler of its own, because its
                    click bubbles up to here. */}
                <tr
                  onClick={() => canExpand && setExpandedBucket(isExpanded ? undefined : desde)}
                  className={classNames(canExpand && 'cursor-pointer', isExpanded && 'table-group')}
                >
                  <td>
                    {canExpand ? (
                      <button type="button" aria-expanded={isExpanded} className="flex items-center gap-1.5 rounded-sm">
                        <ChevronRightIcon
                          className={classNames('size-3.5 text-muted transition-transform', isExpanded && 'rotate-90')}
                        />
                        {formatBucketDates(caja, bucket)}
                      </button>
                    ) : (
                      <span className="pl-5">{formatBucketDates(caja, bucket)}</span>
                    )}
                  </td>
                  <AmountCell amount={bucket.entradas} tone="text-ok" />
                  <AmountCell amount={bucket.salidas} tone="text-bad" />
                  <AmountCell amount={neto} tone={neto < 0 ? 'text-bad' : 'text-ok'} />
                  {hasBalance(caja) && (
                    <td data-align="right" className={classNames('font-semibold', Number(saldo) < 0 && 'text-bad')}>
                      {formatPesos(saldo)}
                    </td>
                  )}
                </tr>
                {isExpanded && (
                  <tr>
                    <td colSpan={heads.length + 1} className="whitespace-normal pl-8">
                      <MovementList movements={movimientos ?? []} />
                    </td>
                  </tr>
                )}
              </Fragment>
            )
          })}
        </tbody>
      </table>
    </div>
  )
}
