import { addDays, addMonths, businessToday, monthOf, monthRange } from '#locale/calendar.ts'

export type Period = { desde: string; hasta: string }

export const RECONCILE_PERIOD_PRESETS = [
  { key: '30', label: 'rec.days30' },
  { key: '60', label: 'rec.days60' },
  { key: '90', label: 'rec.days90' },
  { key: 'mes', label: 'rec.last_month' },
] as const

type Preset = (typeof RECONCILE_PERIOD_PRESETS)[number]['key']

/** The chosen period. It has no preset if the user has typed a date. */
export type ChosenPeriod = Period & { preset?: Preset }

export function periodForPreset(preset: Preset, today = businessToday()): ChosenPeriod {
  if (preset === 'mes') return { preset, ...monthRange(addMonths(monthOf(today), -1)) }
  return { preset, desde: addDays(today, 1 - Number(preset)), hasta: today }
}
