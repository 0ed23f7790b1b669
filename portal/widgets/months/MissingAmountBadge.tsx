import type { Amount } from '#core/api/widgetRecords.ts'
import { calendarTexts } from '#locale/texts/payouts.ts'
import { useTexts } from '#locale/translate.ts'

export const incompleteTotalTextKey = (total: Amount) => (total == null ? 'cal.unreported' : 'cal.partial')

/** Marks a total as incomplete. `count` is the number of documents without an amount. */
export function MissingAmountBadge({ count, total }: { count?: number; total: Amount }) {
  const t = useTexts(calendarTexts)
  if (!count) return null
  return (
    <span
      title={`${count} ${t('cal.no_source')}`}
      className="whitespace-nowrap rounded-full bg-warn-soft px-1.5 text-pill text-warn"
    >
      {t(incompleteTotalTextKey(total))}
    </span>
  )
}
