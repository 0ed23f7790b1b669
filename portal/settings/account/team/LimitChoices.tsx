import { useState } from 'react'
import { toggleItem } from '#base/values.ts'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { PillRow, Skeleton } from '#kit/loading/skeletonShapes.tsx'
import { AlertCircleIcon } from '#locale/brivokUiIcons.ts'
import { accountTexts } from '#locale/texts/account.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneNote } from '../../parts/PaneNote.tsx'
import { SMALL_STATE } from '../../parts/smallStates.tsx'
import { AccessSection } from './AccessSection.tsx'
import { ChipRow } from './ChipRow.tsx'
import type { DataLimit } from './useDataAccessLimits.ts'

type Props = { limit: DataLimit; chosen: string[] | null; onChange: (chosen: string[] | null) => void }

export function LimitChoices({ limit: { choices, ...limit }, chosen, onChange }: Props) {
  const t = useTexts(accountTexts)
  // Also list granted values that are no longer offered, such as a group's old name, so that they can be
  // revoked.
  const [granted] = useState(chosen ?? [])
  const unlisted = granted.filter((id) => choices?.every(({ value }) => value !== id))
  const loading = (
    <Skeleton label={t('acc.loading')}>
      <PillRow count={3} />
    </Skeleton>
  )
  return (
    <AccessSection title={limit.title} hint={limit.hint}>
      <ChipRow label={limit.title} className="-m-1.5 max-h-54 overflow-y-auto p-1.5">
        <ToggleChip tick pressed={chosen === null} onClick={() => onChange(null)}>
          {limit.allLabel}
        </ToggleChip>
        {[...(choices ?? []), ...unlisted.map((value) => ({ value, label: value }))].map(({ value, label }) => (
          <ToggleChip
            tick
            key={label + value}
            pressed={chosen?.includes(value) ?? false}
            onClick={() => onChange(toggleItem(chosen ?? [], value))}
          >
            {label}
          </ToggleChip>
        ))}
      </ChipRow>
      <ScreenState query={limit.query} loading={loading} className={`${SMALL_STATE} text-bad`}>
        {() => null}
      </ScreenState>
      {chosen?.length === 0 && (
        <PaneNote icon={AlertCircleIcon} tone="warn">
          {limit.warning}
        </PaneNote>
      )}
    </AccessSection>
  )
}
