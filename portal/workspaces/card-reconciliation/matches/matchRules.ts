import type { SettlementMatch } from '#core/api/cardReconciliationRecords.ts'

type Matches = readonly SettlementMatch[]

export const needsReview = ({ confianza, estado }: SettlementMatch) => confianza === 'media' && estado === 'auto'

export const MATCH_FILTERS = {
  todos: { label: 'rec.f_all', count: 'total', keeps: (_: SettlementMatch) => true },
  media: { label: 'rec.f_review', count: 'pending', keeps: needsReview },
  confirmados: {
    label: 'rec.f_confirmed',
    count: 'confirmed',
    keeps: ({ estado }: SettlementMatch) => estado === 'confirmado',
  },
  rechazado: {
    label: 'rec.f_rejected',
    count: 'rejected',
    keeps: ({ estado }: SettlementMatch) => estado === 'rechazado',
  },
} as const

export type MatchFilter = keyof typeof MATCH_FILTERS

export function matchCounts(rows: Matches) {
  const countMatching = (filter: MatchFilter) => rows.filter(MATCH_FILTERS[filter].keeps).length
  return {
    total: rows.length,
    pending: countMatching('media'),
    confirmed: countMatching('confirmados'),
    rejected: countMatching('rechazado'),
  }
}

/** Counts the matches that still need a review (`pending`), and all others (`reviewed`). */
export function reviewProgress(rows: Matches) {
  const { total, pending } = matchCounts(rows)
  return { total, pending, reviewed: total - pending }
}

/** Moves matches that need a review to the front. Within both groups, the server's order is kept. */
export const reviewFirst = (rows: Matches) => rows.toSorted((a, b) => Number(needsReview(b)) - Number(needsReview(a)))

/** Returns both sides of a match. A missing side is empty. */
export const sidesOfMatch = ({ lados_a, lados_b }: SettlementMatch) => [lados_a ?? [], lados_b ?? []] as const
