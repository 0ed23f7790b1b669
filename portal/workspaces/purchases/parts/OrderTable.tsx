import type { ComponentProps } from 'react'
import { useElementWidth } from '#base/useElementSize.ts'
import { classNames } from '#core/ui/classNames.ts'
import type { Columns } from '#kit/table/columns.ts'
import { RecordTable } from '../../shared/page/RecordTable.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { type Step, StepButtons, useAllowedSteps } from './steps.tsx'

const MIN_WIDTH_FOR_ALL_COLUMNS = 1040

type Props<Order extends { id: string; numero: number }> = ComponentProps<typeof RecordTable<Order>> & {
  /** The columns for a table that is too narrow for all columns and the buttons. */
  fewerColumns: Columns<Order>
  steps: Step<Order>[]
  writes: Writes
  /** Whether to place the buttons of a row below each other. */
  stacked?: boolean
  className?: string
}

/** A table of orders with buttons for their next steps. On a phone, only the drawer has these buttons. */
export function OrderTable<Order extends { id: string; numero: number }>(props: Props<Order>) {
  const { columns, fewerColumns, steps, writes, stacked, className, ...table } = props
  const allowed = useAllowedSteps(steps)
  const [ref, width] = useElementWidth()
  const fitting = width > 0 && width < MIN_WIDTH_FOR_ALL_COLUMNS ? fewerColumns : columns

  const render = (order: Order) => (
    <div className={classNames('-my-1 flex items-end justify-end gap-1 print:hidden', stacked && 'flex-col')}>
      <StepButtons order={order} steps={allowed} writes={writes} inRow />
    </div>
  )
  const buttons = { key: 'steps', header: 'Acciones', align: 'right', controls: true, render } as const

  return (
    <div ref={ref} className={className}>
      <RecordTable {...table} columns={allowed.length ? [...fitting, buttons] : fitting} />
    </div>
  )
}
