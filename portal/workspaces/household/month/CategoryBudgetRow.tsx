/*
 * Renders one category's spending, its limit if there is one, and a progress bar. `budgetTone`
 * picks a single tone that colours both the limit text and the bar, so the two agree.
 */
import type { PersonalCategoryBudget } from '#core/api/personalFinanceRecords.ts'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { formatAmount } from '../householdLabels.ts'
import { budgetTone } from './monthRules.ts'

const LIMIT_CLASSES = { bad: 'font-medium text-bad', warn: 'text-warn', ok: 'text-muted', accent: 'text-muted' }

export function CategoryBudgetRow({ budget, currency }: { budget: PersonalCategoryBudget; currency: string }) {
  const { category, movements, spentCents, limitCents, pctUsed } = budget
  const tone = budgetTone(budget)
  // Only a null or undefined percentage counts as absent, so 0 still gives a text. Without a
  // percentage the bar is drawn full, at 100, and its text reads «Sin presupuesto», so that the
  // full bar is not taken for a spent budget.
  const used = pctUsed == null ? undefined : `${formatNumber(pctUsed, 1)}%`
  return (
    <li className="grid gap-1.5 text-compact">
      <div className="flex flex-wrap items-baseline justify-end gap-x-1.5">
        <span className="wrap-anywhere mr-auto min-w-0">
          <span className="font-semibold">{category}</span> <span className="text-muted">({movements})</span>
        </span>
        <span className="figures font-semibold">{formatAmount(spentCents, currency)}</span>
        {limitCents != null && (
          <span className={`figures text-caption ${LIMIT_CLASSES[tone]}`}>
            {`/ ${formatAmount(limitCents, currency)}${used ? ` (${used})` : ''}`}
          </span>
        )}
      </div>
      <ProgressBar
        label={category}
        done={pctUsed ?? 100}
        tone={tone}
        valueText={used ?? 'Sin presupuesto'}
        className={tone === 'accent' ? '*:opacity-70' : undefined}
      />
    </li>
  )
}
