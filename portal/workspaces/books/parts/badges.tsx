import { Pill } from '#core/ui/Pill.tsx'
import { entryStateLabels, periodStateLabels, type StateLabel } from '../booksLabels.ts'

/** Returns a component that shows the label of a state. An unknown state is shown as the server sent it. */
const createStateBadge =
  (labels: Partial<Record<string, StateLabel>>) =>
  ({ estado }: { estado: string }) => <Pill tone={labels[estado]?.tone}>{labels[estado]?.label ?? estado}</Pill>

export const EntryStateBadge = createStateBadge(entryStateLabels)
export const PeriodStateBadge = createStateBadge(periodStateLabels)
