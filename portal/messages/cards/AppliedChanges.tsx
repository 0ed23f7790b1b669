import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { useLanguage } from '#locale/language.ts'
import type { AppliedChange } from './gatherAppliedChanges.ts'

const AppliedChangesCard = lazyComponent(() => import('../changes/AppliedChangesCard.tsx'), 'AppliedChangesCard')

export function AppliedChanges({ items }: { items: AppliedChange[] }) {
  return <AppliedChangesCard items={items} l={useLanguage()} />
}
