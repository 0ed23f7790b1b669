import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { INVOICE_STATE_LABELS } from '../invoice/states.ts'

/** Of a cycle, and of its documents. */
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

/** Whatever is neither over nor in trouble is on its way. */
export const CycleStatePill = ({ state }: { state: string }) => (
  <Pill tone={TONES[state] ?? 'accent'}>{CYCLE_STATE_LABELS[state] ?? 'En revisión'}</Pill>
)
