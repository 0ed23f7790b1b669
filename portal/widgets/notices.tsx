import { createContext, type ReactNode, use } from 'react'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'

/** The filters with which the widget's data was fetched. */
export const DisplayedFiltersContext = createContext<SectionFilters>({})

const PERIOD_FILTERS = ['periodo', 'desde', 'hasta', 'tipo_fecha', 'mes']

/** Tells the user why a widget is empty: because of a filter, or because its data has not been synced yet. */
export function EmptyWidgetNotice({ className = 'h-full' }) {
  const t = useTexts(widgetTexts)
  const hasOtherFilters = Object.keys(use(DisplayedFiltersContext)).some((field) => !PERIOD_FILTERS.includes(field))
  return <EmptyState className={className}>{t(hasOtherFilters ? 'widget.no_match' : 'w.empty')}</EmptyState>
}

/** Names the missing permission. Has no retry button, because the data loads automatically once it is granted. */
export function PermissionNotice({ missing }: { missing: string }) {
  const t = useTexts(widgetTexts)
  return (
    <EmptyState className="h-full">
      <p className="mb-1 font-semibold text-card text-ink">{missing}</p>
      <p>{t('widget.ask_admin')}</p>
    </EmptyState>
  )
}

export const WidgetNote = ({ children }: { children: ReactNode }) => (
  <p className="mt-2.5 text-caption text-muted">{children}</p>
)
