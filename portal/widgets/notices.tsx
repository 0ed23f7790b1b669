import type { ReactNode } from 'react'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'

export function EmptyWidgetNotice() {
  const t = useTexts(widgetTexts)
  return <EmptyState className="h-full">{t('w.empty')}</EmptyState>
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
