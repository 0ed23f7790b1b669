import { createContext, type ReactNode, use } from 'react'
import { useHasLimitedAccess } from '#core/access.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'

/** The filters that the widget's figures answer. */
export const DisplayedFilters = createContext<SectionFilters>({})

const WHEN = ['periodo', 'desde', 'hasta', 'tipo_fecha', 'mes']

/** No later sync will bring what a search, a filter or the user's access has left out. */
export function EmptyWidgetNotice({ className = 'h-full' }) {
  const t = useTexts(widgetTexts)
  const seesOnlyPart = useHasLimitedAccess()
  const narrowed = Object.keys(use(DisplayedFilters)).some((field) => !WHEN.includes(field))
  const reason = narrowed ? 'widget.no_match' : seesOnlyPart ? 'widget.none_for_you' : 'w.empty'
  return <EmptyState className={className}>{t(reason)}</EmptyState>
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
