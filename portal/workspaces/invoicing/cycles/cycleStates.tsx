import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { INVOICE_STATE_LABELS } from '../invoice/states.ts'

/** The labels for the states of a cycle and of its vouchers. */
export const CYCLE_STATE_LABELS: Record<string, string> = {
  ...INVOICE_STATE_LABELS,
  preparing: 'Revisando comprobantes',
  ready: 'Para autorizar',
  approved: 'Preparando la emisión',
  released: 'Emisión preparada',
  blocked: 'Necesita atención',
  checking: 'En revisión',
  exception: 'Necesita atención',
  rejected: 'Necesita atención',
}

const TONES: Record<string, PillTone> = {
  issued: 'ok',
  blocked: 'warn',
  exception: 'warn',
  rejected: 'warn',
  draft: 'neutral',
  cancelled: 'neutral',
}

/** States that are not in `TONES` are in progress. */
export const CycleStatePill = ({ state }: { state: string }) => (
  <Pill tone={TONES[state] ?? 'accent'}>{CYCLE_STATE_LABELS[state] ?? 'En revisión'}</Pill>
)
