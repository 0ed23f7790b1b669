import type { ContractState } from '#core/api/invoicing/recurringRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { CONTRACT_STATE_LABELS, CONTRACT_STATE_TONES } from './contractLabels.ts'

export const ContractStatePill = ({ state }: { state: ContractState }) => (
  <Pill tone={CONTRACT_STATE_TONES[state]}>{CONTRACT_STATE_LABELS[state] ?? state}</Pill>
)
