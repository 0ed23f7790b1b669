import { Pill } from '#core/ui/Pill.tsx'
import { entryStateLabels, periodStateLabels, type StateLook } from '../booksLabels.ts'

/** Returns a badge component. An unknown state is shown as the server sent it. */
const badgeOf =
  (looks: Partial<Record<string, StateLook>>) =>
  ({ estado }: { estado: string }) => <Pill tone={looks[estado]?.tone}>{looks[estado]?.label ?? estado}</Pill>

export const EntryStateBadge = badgeOf(entryStateLabels)
export const PeriodStateBadge = badgeOf(periodStateLabels)
