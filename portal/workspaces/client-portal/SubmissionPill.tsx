import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import type { SubmissionState } from './records.ts'
import { submissionLabel } from './words.ts'

const REVIEWED: Partial<Record<SubmissionState, PillTone>> = { aprobado: 'ok', rechazado: 'bad' }

export function SubmissionPill({ state }: { state: SubmissionState }) {
  return <Pill tone={REVIEWED[state] ?? 'warn'}>{submissionLabel(state)}</Pill>
}
