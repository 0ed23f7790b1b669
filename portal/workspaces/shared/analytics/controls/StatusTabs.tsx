import type { Figure } from '#core/api/analyticRecords.ts'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'

/** A tab without a `count` shows only its label, for example while the figures are loading. */
export type StatusTab<Value> = { value: Value; label: string; count?: number; amount?: Figure }

type Props<Value> = {
  label: string
  tabs: Array<StatusTab<Value>>
  /** Undefined if no tab is selected. An alert can choose a status that has no tab. */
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
