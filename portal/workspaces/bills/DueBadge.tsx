import type { BillDueState } from '#core/api/billRecords.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { DUE_TONES } from '#widgets/dueStates.tsx'
import { type BillsTexts, useBillsTexts } from './billsTexts.ts'

const TONES: Record<BillDueState, PillTone> = { ...DUE_TONES, sin_dato: 'neutral' }

function formatDueState(state: BillDueState, days: number | null, t: BillsTexts) {
  const n = formatNumber(Math.abs(days ?? 0))
  if (state === 'vencida' && days != null && days < 0) return t('bills.days_late', { n })
  if (state === 'semana' && days != null) return t('bills.days_left', { n })
  // Show an unknown state as the server sent it.
  return Object.hasOwn(TONES, state) ? t(`bills.due_${state}`) : state
}

export function DueBadge({ state, days }: { state: BillDueState; days: number | null }) {
  const t = useBillsTexts()
  return (
    <Pill tone={TONES[state]} className={state === 'hoy' ? 'bg-warn text-surface' : undefined}>
      {formatDueState(state, days, t)}
    </Pill>
  )
}
