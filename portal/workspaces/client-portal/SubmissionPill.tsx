import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { submissionStateLabel } from './labels.ts'
import type { SubmissionState } from './records.ts'

const REVIEWED_TONES: Partial<Record<SubmissionState, PillTone>> = { aprobado: 'ok', rechazado: 'bad' }

export function SubmissionPill({ state }: { state: SubmissionState }) {
  return <Pill tone={REVIEWED_TONES[state] ?? 'warn'}>{submissionStateLabel(state)}</Pill>
}
