import { createContext, type ReactNode, use } from 'react'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'

/** The filters that the widget's figures answer. */
export const AnsweredFilters = createContext<SectionFilters>({})

const WHEN = ['periodo', 'desde', 'hasta', 'tipo_fecha', 'mes']

/** No later sync will bring what a search or a filter has left out. */
export function EmptyWidgetNotice() {
  const t = useTexts(widgetTexts)
  const narrowed = Object.keys(use(AnsweredFilters)).some((field) => !WHEN.includes(field))
  return <EmptyState className="h-full">{t(narrowed ? 'widget.no_match' : 'w.empty')}</EmptyState>
}

export function UnknownKindNotice() {
  const t = useTexts(widgetTexts)
  return <EmptyState className="h-full">{t('widget.unknown_kind')}</EmptyState>
}

/** Offers no retry: another try changes nothing, and a granted right refreshes what was refused. */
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
