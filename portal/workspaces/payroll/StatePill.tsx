import { Pill } from '#core/ui/Pill.tsx'
import type { StateLabel } from './labels.ts'

/** Shows a state. Renders nothing for an unknown one, which has no label. */
export const StatePill = ({ state }: { state?: StateLabel }) => state && <Pill tone={state.tone}>{state.label}</Pill>
