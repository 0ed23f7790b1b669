import type { BankParameters, BanksData } from '#core/api/bankRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { periodRange } from '#kit/sections/periodRange.ts'
import { toLocalDay } from '#locale/calendar.ts'

/**
 * The filters that the user chose on the page. An empty bank or date switches off the section's filter, and `undefined`
 * keeps it.
 */
export type BankFilters = Omit<BankParameters, 'sociedad'>

export const NO_DATES = { desde: '', hasta: '' }

export const QUICK_PERIODS = [
  { value: '7d', label: '7 días' },
  { value: '30d', label: '30 días' },
  { value: 'month', label: 'Este mes' },
  { value: '90d', label: '90 días' },
]

export const bankPeriodRange = (quick: string, today = toLocalDay(new Date())) =>
  periodRange({ periodo: quick === 'month' ? 'mes_actual' : quick }, today)

type FilterContext = { filtros?: SectionFilters; period?: BanksData['periodo']; company: string }

/**
 * Combines the page's filters with those of the section. If the section contains only the name of its period, the dates
 * come from `period`.
 */
export function combineBankFilters(
  pageFilters: BankFilters,
  { filtros = {}, period, company }: FilterContext,
): BankParameters {
  const day = (end: 'desde' | 'hasta') => (pageFilters[end] ?? (filtros[end] || period?.[end])) || undefined
  return {
    banco: (pageFilters.banco ?? filtros.plataforma) || undefined,
    cuenta: pageFilters.cuenta || undefined,
    moneda: pageFilters.moneda || undefined,
    desde: day('desde'),
    hasta: day('hasta'),
    buscar: pageFilters.buscar || undefined,
    sociedad: ('sociedad' in filtros ? filtros.sociedad : company) || undefined,
  }
}

export const countActiveFilters = ({ banco, cuenta, moneda, desde, hasta }: BankFilters) =>
  [banco, cuenta, moneda, desde, hasta].filter(Boolean).length
