import type { SectionFilters } from '#core/api/boardRecords.ts'
import { formatDateRange } from '#locale/formatDates.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'

type Props = { period: { desde: string | null; hasta: string | null }; filters: SectionFilters }

/** Shows the days that the server chose for the figures. Renders nothing if the section has a period filter. */
export function ServerPeriodNote({ period: { desde, hasta }, filters: { periodo, ...range } }: Props) {
  const t = useTexts(analyticsTexts)
  if (periodo || range.desde || range.hasta || !desde || !hasta) return null
  return (
    <p className="figures -mb-1.5 text-muted text-note">{t('an.period', { days: formatDateRange(desde, hasta) })}</p>
  )
}
