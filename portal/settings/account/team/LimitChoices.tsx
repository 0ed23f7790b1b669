import { useState } from 'react'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { PillRow, Skeleton } from '#kit/loading/skeletonShapes.tsx'
import { accountTexts } from '#locale/texts/account.ts'
import { useTexts } from '#locale/translate.ts'
import { AccessSection } from './AccessSection.tsx'
import { toggled } from './accessRules.ts'
import { Chip } from './Chip.tsx'
import type { DataLimit } from './useDataLimits.ts'

type Props = { limit: DataLimit; chosen: string[] | null; onChange: (chosen: string[] | null) => void }

export function LimitChoices({ limit: { choices = [], ...limit }, chosen, onChange }: Props) {
  const t = useTexts(accountTexts)
  // What was granted and is no longer offered, a renamed group for one, still holds: it must be seen to be taken away.
  const [granted] = useState(chosen ?? [])
  const unlisted = granted.filter((one) => !choices.some(({ value }) => value === one))
  const loading = (
    <Skeleton label={t('acc.loading')}>
      <PillRow count={3} />
    </Skeleton>
  )
  return (
    <AccessSection title={limit.title} hint={limit.hint}>
      <div className="flex max-h-40 flex-wrap gap-1.5 overflow-y-auto">
        <Chip chosen={chosen === null} onClick={() => onChange(null)}>
          {limit.all}
        </Chip>
        {[...choices, ...unlisted.map((value) => ({ value, label: value }))].map(({ value, label }) => (
          <Chip
            key={label + value}
            chosen={chosen?.includes(value) ?? false}
            onClick={() => onChange(toggled(chosen, value))}
          >
            {label}
          </Chip>
        ))}
      </div>
      <ScreenState
        query={limit.source}
        loading={loading}
        className="min-h-0 justify-items-start p-0 text-left text-bad"
      >
        {() => null}
      </ScreenState>
      {chosen?.length === 0 && (
        <p role="status" className="rounded-control bg-warn-soft px-3 py-2 text-compact text-warn">
          {limit.warning}
        </p>
      )}
    </AccessSection>
  )
}
