import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { useLanguage } from '#locale/language.ts'
import type { AppliedChange } from './gatherAppliedChanges.ts'

type Props = { items: AppliedChange[]; visibleCount?: number }

const AppliedChangesCard = lazyComponent(() => import('../changes/AppliedChangesCard.tsx'), 'AppliedChangesCard')

export function AppliedChanges(props: Props) {
  return <AppliedChangesCard {...props} l={useLanguage()} />
}
