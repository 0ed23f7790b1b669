/*
 * Turns matches into the texts that users read, search and hear. The functions keep no state and
 * take the translator `t` as an argument. The explanation on a card is also part of its search
 * text, so users can search for what they read there. Whether a match counts as pending is decided
 * in `matchRules.ts`, which keeps the state label in step with the announced numbers.
 */
import { joinWithDots, toSearchText } from '#base/text.ts'
import type { MatchAction, SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { Texts } from '../texts.ts'
import { matchCounts, needsReview, sidesOfMatch } from './matchRules.ts'

type Key = Parameters<Texts>[0]

const MATCH_TYPE_LABELS = new Map<string, Key>([
  ['liquidacion_banco', 'rec.t_settle'],
  ['factura_debito', 'rec.t_bill'],
  ['neto0', 'rec.t_net0'],
])

export function matchTypeLabel({ tipo }: SettlementMatch, t: Texts) {
  // A type without a label is shown as the server sent it.
  const key = MATCH_TYPE_LABELS.get(tipo)
  return key ? t(key) : tipo
}

export function matchSideLabels({ tipo }: SettlementMatch, t: Texts) {
  if (tipo === 'neto0') return [t('rec.side_move'), t('rec.side_reverse')] as const
  return [t(tipo === 'factura_debito' ? 'rec.side_bill' : 'rec.side_cards'), t('rec.side_bank')] as const
}

/**
 * Confidence matters only while `estado` is `auto`. Once decided, a match of medium confidence no
 * longer reads as one to review.
 */
export function matchStateLabel(match: SettlementMatch, t: Texts) {
  if (match.estado === 'confirmado') return t('rec.confirmed')
  if (match.estado === 'rechazado') return t('rec.rejected')
  return t(needsReview(match) ? 'rec.review' : 'rec.auto')
}

/** Returns a text that identifies a match within a sentence. */
export const describeMatch = ({ fecha, importe }: SettlementMatch) => `${formatDate(fecha)} · ${formatMoney(importe)}`

/**
 * Expects whole days. Negative numbers and those above 1 have returned before the last line, so
 * only 0 and 1 are left there; 4 gives a text that starts with the number.
 */
function describeCreditDelay(days: number, t: Texts) {
  if (days < 0) return t('rec.why_before')
  if (days > 1) return `${days} ${t('rec.why_n_days')}`
  return t(days === 0 ? 'rec.why_same_day' : 'rec.why_next_day')
}

export function matchExplanation(match: SettlementMatch, t: Texts) {
  // Called only by the rules that mention a count. A missing side counts as 0.
  const countOfSideA = (key: Key) => `${sidesOfMatch(match)[0].length} ${t(key)}`
  switch (match.regla) {
    case 'importe_exacto':
      if (match.tipo === 'factura_debito') return t('rec.why_bill')
      // `== null` covers both null and undefined but not 0, which has its own text for the same
      // day.
      return match.dias == null ? t('rec.why_exact') : `${t('rec.why_exact')} ${describeCreditDelay(match.dias, t)}`
    case 'total_del_dia':
      return countOfSideA('rec.why_day_n')
    case 'total_del_comercio':
      return countOfSideA('rec.why_store_n')
    case 'combinacion_exacta':
      return countOfSideA('rec.why_combo_n')
    case 'importe_y_emisor':
      return t('rec.why_issuer')
    case 'reversa':
      return t('rec.why_reverse')
    default:
      return t('rec.why_other')
  }
}

export function searchTextOfMatch(match: SettlementMatch, t: Texts) {
  const labels = sidesOfMatch(match)
    .flat()
    .map((item) => item?.etiqueta)
  // Uses the formatted date and amount, so a search for `$ 1.200` finds 1200.5. Items can be null
  // in an invalid record, hence the `?.` above.
  return toSearchText(formatDate(match.fecha), formatMoney(match.importe), matchExplanation(match, t), ...labels)
}

/** Returns what screen readers announce after the filter has changed. */
export function describeFilteredMatches(filteredMatches: SettlementMatch[], t: Texts) {
  const { total, pending } = matchCounts(filteredMatches)
  return joinWithDots(
    `${total} ${t('rec.an_matches', { n: total })}`,
    pending > 0 && `${pending} ${t('rec.pending_left')}`,
  )
}

const DONE = { confirmar: 'rec.an_confirmed', rechazar: 'rec.an_rejected', deshacer: 'rec.an_undone' } as const

/**
 * Returns what screen readers announce after a decision. If the list could not be refetched, the number of remaining
 * matches is left out.
 */
export function describeDecisionResult(
  match: SettlementMatch,
  action: MatchAction,
  refreshedMatches: SettlementMatch[] | undefined,
  t: Texts,
) {
  const done = `${t(DONE[action])} ${describeMatch(match)}.`
  if (!refreshedMatches) return done
  const { pending } = matchCounts(refreshedMatches)
  if (!pending) return `${done} ${t('rec.an_none')}`
  // `n` lets the wording follow the number, as in "Queda 1" and "Quedan 2".
  return `${done} ${t('rec.an_left', { n: pending })} ${pending} ${t('rec.pending_left')}.`
}
