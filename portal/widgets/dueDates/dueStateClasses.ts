import { formatNumber } from '#locale/formatNumbers.ts'
import type { agendaTexts } from '#locale/texts/dueDates.ts'
import type { Translator } from '#locale/translate.ts'
import { DUE_TONES, type DueState, isDueState } from '../dueStates.tsx'

type StateClasses = { tint: string; dot: string; bar: string }

const NEUTRAL: StateClasses = { tint: 'bg-surface', dot: 'bg-muted', bar: 'bg-muted' }

const CLASSES: Record<DueState, StateClasses> = {
  vencida: { tint: 'bg-bad-soft', dot: 'bg-bad', bar: 'bg-bad' },
  hoy: { tint: 'bg-warn-soft', dot: 'bg-warn', bar: 'bg-warn' },
  semana: { tint: 'bg-warn-soft/45', dot: 'bg-[#f59e0b]', bar: 'bg-[#f59e0b]' },
  futura: { ...NEUTRAL, bar: 'bg-fixed-accent' },
  pagada: { tint: 'bg-ok-soft/60', dot: 'bg-ok', bar: 'bg-ok' },
}

/**
 * The colors of the pills in the timeline. "A vencer" has the accent color there, like its bar. Elsewhere it is
 * neutral.
 */
export const TIMELINE_TONES = { ...DUE_TONES, futura: 'accent' } as const

export const dueStateClasses = (state: string) => (isDueState(state) ? CLASSES[state] : NEUTRAL)

export const formatDueDateCount = (n: number, t: Translator<typeof agendaTexts>) =>
  t('due.count', { n: formatNumber(n) })
