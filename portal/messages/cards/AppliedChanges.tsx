import { type Language, useLanguage } from '#locale/language.ts'
import { optionalView } from '../optionalView.ts'
import type { AppliedChange } from './gatherAppliedChanges.ts'
import { SummaryCard } from './SummaryCard.tsx'

const AppliedChangesCard = optionalView<{ items: AppliedChange[]; l: Language }>('AppliedChangesCard', ({ items }) =>
  items.map(({ titulo, resumen }, index) => <SummaryCard key={index} title={titulo} summary={resumen} />),
)

export function AppliedChanges({ items }: { items: AppliedChange[] }) {
  return <AppliedChangesCard items={items} l={useLanguage()} />
}
