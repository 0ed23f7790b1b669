import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { submissionLabel } from './labels.ts'
import type { SubmissionState } from './records.ts'

const REVIEWED: Partial<Record<SubmissionState, PillTone>> = { aprobado: 'ok', rechazado: 'bad' }

export function SubmissionPill({ state }: { state: SubmissionState }) {
  return <Pill tone={REVIEWED[state] ?? 'warn'}>{submissionLabel(state)}</Pill>
}
