import { useDeferredValue, useEffect } from 'react'
import type { SectionFilters, SectionRecord } from '#core/api/boardRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { EmptyState, ScreenState, STANDALONE_CARD } from '#kit/loading/ScreenState.tsx'
import { PageHero } from '#kit/page/PageHero.tsx'
import { SectionFilterContext } from '#kit/sections/SectionFilterContext.ts'
import { useDescribeToAssistant } from '#kit/sections/sectionContext.ts'
import { sectionIcon } from '#locale/sectionIcons.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { useTexts } from '#locale/translate.ts'
import { TabbedWidgets, TabStrip } from '#widgets/TabbedWidgets.tsx'
import { describeFilters } from '../filters/barRules.ts'
import { SectionFilterBar } from '../filters/SectionFilterBar.tsx'
import type { SectionActions } from './useSectionActions.ts'
import { useSectionTabAndFilters } from './useSectionTabAndFilters.ts'

/** Shows whether an action from the menu in the top bar has succeeded. */
const ActionResult = ({ action }: { action: SectionActions['saving'] }) => (
  <ActionLine {...action} scrollIntoView className="my-2 print:hidden" />
)

type Props = {
  section: SectionRecord
  actions: SectionActions
  /** Called with the filters of the visible widgets, or with undefined while they are unknown. */
  onFilters: (filtros: SectionFilters | undefined) => void
}

export function SectionCanvas({ section, actions, onFilters }: Props) {
  const t = useTexts(boardTexts)
  const view = useSectionTabAndFilters(section)
  // Let the filter bar react at once, and render the widgets a little later. Defer the tab and the filters together.
  // Otherwise a widget would send a request for each of them.
  const grid = useDeferredValue(view.grid)
  const filtros = view.grid?.filtros
  useEffect(() => onFilters(filtros), [filtros, onFilters])
  // Tell the assistant which filters are active. Otherwise it would answer for all stores, and for a period that it
  // chooses itself.
  const filterText = describeFilters(view.bar, view.bar.offered, t)
  useDescribeToAssistant(section.id, filterText && `Filtros: ${filterText}`, filterText)
  const Icon = sectionIcon(section.icono)

  return (
    <>
      <PageHero
        icon={Icon}
        title={section.titulo}
        subtitle={section.resumen}
        className="section-page-hero pt-4 pb-2 low:pt-2 low:pb-0.5"
      />
      <ActionResult action={actions.deleting} />
      {view.tabs.length > 1 && (
        <div className="pt-2 pb-0.5 low:pt-1 low:pb-0">
          <TabStrip title={section.titulo} tabs={view.tabs} tab={view.tab} onChange={view.pickTab} />
        </div>
      )}
      <ActionResult action={actions.saving} />
      {view.bar.offered.bar && <SectionFilterBar key={view.storageKey} {...view.bar} />}
      <div
        data-below-title={!view.bar.offered.bar || undefined}
        className={view.bar.offered.bar ? 'pt-1' : 'pt-3 low:pt-2'}
      >
        {section.widgets.length ? (
          <SectionFilterContext value={view.filterContext}>
            {grid ? (
              <TabbedWidgets {...grid} />
            ) : (
              <ScreenState
                query={view.facetsQuery}
                loading={<PageSkeleton />}
                failed={t('board.filters_failed')}
                className={STANDALONE_CARD}
              >
                {() => <PageSkeleton />}
              </ScreenState>
            )}
          </SectionFilterContext>
        ) : (
          <Card className="border-0 py-12 shadow-card">
            <EmptyState>
              <Icon strokeWidth={1.4} className="mx-auto mb-3 size-9 text-quiet" />
              {t('board.empty')}
            </EmptyState>
          </Card>
        )}
      </div>
    </>
  )
}
