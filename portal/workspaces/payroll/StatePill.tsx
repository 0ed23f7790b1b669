import { Pill } from '#core/ui/Pill.tsx'
import type { StateWord } from './words.ts'

/** A state that the tables do not know has no word. */
export const StatePill = ({ word }: { word?: StateWord }) => word && <Pill tone={word.tone}>{word.label}</Pill>
