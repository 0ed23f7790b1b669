/**
 * The ages of debts, from the newest to the oldest. `bar` and `chip` are the CSS classes for the bar chart and the
 * label.
 */
export const AGING_BUCKETS = [
  { key: 'vigente', bar: 'bg-ok', chip: 'bg-ok-soft text-ok' },
  { key: 'd1_30', bar: 'bg-warn', chip: 'bg-warn-soft text-warn' },
  { key: 'd31_60', bar: 'bg-late', chip: 'bg-late/8 text-late-ink dark:bg-late/16' },
  { key: 'd61_90', bar: 'bg-bad/80', chip: 'bg-bad-soft text-bad' },
  { key: 'd90_mas', bar: 'bg-bad', chip: 'bg-bad/16 text-bad' },
] as const
