import { Pill } from '#core/ui/Pill.tsx'
import type { StateLabel } from './labels.ts'

/** Shows a state. Renders nothing if the state is unknown, because it then has no label. */
export const StatePill = ({ state }: { state?: StateLabel }) => state && <Pill tone={state.tone}>{state.label}</Pill>
