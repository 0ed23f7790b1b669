import { Pill } from '#core/ui/Pill.tsx'
import type { StateLabel } from './labels.ts'

/** A state that the tables do not know has no word. */
export const StatePill = ({ state }: { state?: StateLabel }) => state && <Pill tone={state.tone}>{state.label}</Pill>
