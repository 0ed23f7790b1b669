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
import { MovementLines } from './MovementLines.tsx'
import { bucketLabel, hasBalance, pesos } from './projectionRules.ts'
import '#kit/table/DataTable.css'

const Flow = ({ amount, tone }: { amount: Units; tone: string }) => (
  <td data-align="right" className={amount ? tone : 'text-muted'}>
    {amount ? pesos(amount) : MISSING}
  </td>
)

/** Looks like a `DataTable`, which has no rows that expand across all columns. */
export function BucketTable({ caja }: { caja: TreasuryProjectionData }) {
  const t = useTexts(financeTexts, widgetTexts)
  const [opened, setOpened] = useState<string>()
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
            const opens = Boolean(movimientos?.length)
            const isOpen = opens && desde === opened
            return (
              <Fragment key={desde}>
                {/* Keyboard users press the row's button, whose click bubbles up to this handler. */}
                <tr
                  onClick={() => opens && setOpened(isOpen ? undefined : desde)}
                  className={classNames(opens && 'cursor-pointer', isOpen && 'table-group')}
                >
                  <td>
                    {opens ? (
                      <button type="button" aria-expanded={isOpen} className="flex items-center gap-1.5 rounded-sm">
                        <ChevronRightIcon
                          className={classNames('size-3.5 text-muted transition-transform', isOpen && 'rotate-90')}
                        />
                        {bucketLabel(caja, bucket)}
                      </button>
                    ) : (
                      <span className="pl-5">{bucketLabel(caja, bucket)}</span>
                    )}
                  </td>
                  <Flow amount={bucket.entradas} tone="text-ok" />
                  <Flow amount={bucket.salidas} tone="text-bad" />
                  <Flow amount={neto} tone={neto < 0 ? 'text-bad' : 'text-ok'} />
                  {hasBalance(caja) && (
                    <td data-align="right" className={classNames('font-semibold', Number(saldo) < 0 && 'text-bad')}>
                      {pesos(saldo)}
                    </td>
                  )}
                </tr>
                {isOpen && (
                  <tr>
                    <td colSpan={heads.length + 1} className="whitespace-normal pl-8">
                      <MovementLines movements={movimientos ?? []} />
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
