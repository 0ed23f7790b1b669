/*
 * Turns the fetched rows into the cards to show in three memoized steps: sort and build search
 * texts, filter, and cut to the limit. Typing therefore repeats only the last two, and showing
 * more only the cut.
 */
import { useDeferredValue, useMemo, useState } from 'react'
import { toSearchText } from '#base/text.ts'
import type { SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { useReconcileTexts } from '../texts.ts'
import { searchTextOfMatch } from './matchLabels.ts'
import { MATCH_FILTERS, type MatchFilter, reviewFirst } from './matchRules.ts'

const PAGE_SIZE = 50

/** Keeps the filter, the search and the number of cards to show, and returns the matching cards. */
export function useFilteredMatches(rows: SettlementMatch[]) {
  const t = useReconcileTexts()
  const [view, setView] = useState({ filter: 'todos' as MatchFilter, search: '', limit: PAGE_SIZE })
  const { filter, search, limit } = view
  // Show the typed letter first and update the cards afterwards.
  const searchedText = useDeferredValue(toSearchText(search))

  const ordered = useMemo(
    () => reviewFirst(rows).map((match) => ({ match, searchText: searchTextOfMatch(match, t) })),
    [rows, t],
  )
  const matching = useMemo(
    () =>
      ordered.flatMap(({ match, searchText }) =>
        MATCH_FILTERS[filter].keeps(match) && searchText.includes(searchedText) ? match : [],
      ),
    [ordered, filter, searchedText],
  )
  // Memoized also because `useMatchListFocus` compares `shown` by identity to see whether the list
  // has changed.
  const shown = useMemo(() => matching.slice(0, limit), [matching, limit])

  return {
    filter,
    search,
    shown,
    matchingCount: matching.length,
    // Goes back to the first 50, so a limit raised to 100 for one search does not carry over to
    // the next.
    changeFilters: (change: { filter: MatchFilter } | { search: string }) =>
      setView({ ...view, ...change, limit: PAGE_SIZE }),
    showMore: () => setView({ ...view, limit: limit + PAGE_SIZE }),
  }
}
