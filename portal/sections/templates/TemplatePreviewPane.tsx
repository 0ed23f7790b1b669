import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { repeat, Skeleton, SkeletonBlock } from '#kit/loading/skeletonShapes.tsx'
import { sectionIcon } from '#locale/sectionIcons.ts'
import { templateTexts } from '#locale/texts/templates.ts'
import { useTexts } from '#locale/translate.ts'
import { getSectionTabs, widgetsVisibleInTab } from '#widgets/sectionTabs.ts'
import { TabbedWidgets, TabStrip } from '#widgets/TabbedWidgets.tsx'
import { templatePreviewQuery } from './templateQueries.ts'

const FRAME = 'flex flex-col gap-3.5 rounded-card bg-page p-2.5 sm:p-5'

function TemplatePreviewSkeleton() {
  const t = useTexts(templateTexts)
  return (
    <div aria-busy="true">
      <Skeleton label={t('tpl.loading')} className={`${FRAME} min-h-90`}>
        <div className="flex gap-2">
          {repeat(3, (bar) => (
            <SkeletonBlock className={bar ? 'h-6 w-20' : 'h-6 w-28'} />
          ))}
        </div>
        <div className="grid grid-cols-3 gap-3.5">
          {repeat(3, () => (
            <SkeletonBlock className="h-24 rounded-card" />
          ))}
        </div>
        <SkeletonBlock className="flex-1 rounded-card" />
      </Skeleton>
    </div>
  )
}

/**
 * Shows how the template's section will look, with sample data from the server. The widgets request no data themselves.
 */
export function TemplatePreviewPane({ id }: { id: string }) {
  const t = useTexts(templateTexts)
  const { data: preview, isLoading, refetch } = useQuery(templatePreviewQuery(id))
  const [picked, setPicked] = useState<string>()
  if (isLoading) return <TemplatePreviewSkeleton />
  if (!Array.isArray(preview?.widgets)) {
    return <FailedState message={t('tpl.preview_fail')} onRetry={refetch} className="min-h-90 rounded-card bg-page" />
  }

  const { nombre, widgets } = preview
  const { tabs, tab } = getSectionTabs(widgets, picked)
  const Icon = sectionIcon(preview.icono)
  return (
    <div className={FRAME}>
      <h4 className="wrap-anywhere flex items-center gap-2.5 text-heading">
        <Icon className="size-5 text-accent" />
        {nombre}
      </h4>
      {tab && <TabStrip title={nombre} tabs={tabs} tab={tab} onChange={setPicked} />}
      <TabbedWidgets
        preview
        tab={tab}
        widgets={widgetsVisibleInTab(widgets, tab)}
        sectionTitle={nombre}
        count={widgets.length}
      />
    </div>
  )
}
