import type { InvoiceState } from '#core/api/invoicing/invoiceRecords.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'

/** `scheduled` is a draft from which a schedule will prepare or issue an invoice. */
export type DisplayState = InvoiceState | 'scheduled'

const TONES: Record<DisplayState, PillTone> = {
  draft: 'neutral',
  scheduled: 'accent',
  queued: 'accent',
  processing: 'accent',
  issued: 'ok',
  review: 'warn',
  rejected: 'warn',
  cancelled: 'neutral',
}

export function InvoiceStatePill({ state, label, test }: { state: DisplayState; label: string; test?: boolean }) {
  return <Pill tone={TONES[state]}>{test ? `${label} · Prueba` : label}</Pill>
}
