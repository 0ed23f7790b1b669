import type { Figure } from '#core/api/analyticRecords.ts'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'

/** Without a `count`, as while the figures are not known, a tab shows its label alone. */
export type StatusTab<Value> = { value: Value; label: string; count?: number; amount?: Figure }

type Props<Value> = {
  label: string
  tabs: Array<StatusTab<Value>>
  /** An alert may choose a status that has no tab: none is marked then. */
  value: Value | undefined
  onChange: (value: Value) => void
}

export function StatusTabs<Value extends string>({ tabs, ...choice }: Props<Value>) {
  const items = tabs.map(({ value, label, count, amount }) => {
    const figures = [count != null && formatNumber(count), amount != null && `(${formatMoney(amount)})`]
    return { value, label, note: figures.filter(Boolean).join(' ') }
  })
  return <ViewTabs {...choice} items={items} />
}
