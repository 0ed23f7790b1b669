import type { Ref } from 'react'
import type { SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { useReconcileTexts } from '../texts.ts'
import { describeFilteredMatches } from './matchLabels.ts'
import { MATCH_FILTERS, type MatchFilter, matchCounts, reviewProgress } from './matchRules.ts'
import type { useFilteredMatches } from './useFilteredMatches.ts'

type Props = {
  rows: SettlementMatch[]
  list: ReturnType<typeof useFilteredMatches>
  filtersRef: Ref<HTMLFieldSetElement>
  announce: (text: string) => void
}

export function MatchControls({ rows, list, filtersRef, announce }: Props) {
  const t = useReconcileTexts()
  const counts = matchCounts(rows)
  const { total, reviewed, pending } = reviewProgress(rows)
  const chips = Object.entries(MATCH_FILTERS).map(([value, { label, count }]) => ({
    value: value as MatchFilter,
    label: counts[count] ? `${t(label)} (${counts[count]})` : t(label),
  }))

  function choose(filter: MatchFilter) {
    list.changeFilters({ filter })
    announce(describeFilteredMatches(rows.filter(MATCH_FILTERS[filter].keeps), t))
  }

  return (
    <div className="grid grid-cols-1 gap-2.5 px-4.5 pt-1 pb-3">
      <div className="flex flex-wrap items-center justify-between gap-2 print:hidden">
        <FilterChips ref={filtersRef} label={t('rec.filters')} chips={chips} value={list.filter} onChange={choose} />
        <SearchBox
          label={t('rec.search')}
          value={list.search}
          onChange={(search) => list.changeFilters({ search })}
          className="w-76 @max-4xl:grow"
        />
      </div>
      <p className="flex flex-wrap justify-between gap-x-4 text-muted text-note">
        <span className="max-md:hidden print:hidden">{t('rec.keys')}</span>
        {total > 0 && (
          <span className="figures">
            {reviewed} {t('rec.progress_of')} {total} {t('rec.progress_reviewed')} · {pending} {t('rec.pending_left')}
          </span>
        )}
      </p>
    </div>
  )
}
