import type { WidgetRecord } from '#core/api/boardRecords.ts'
import { VistaFrame } from '#widgets/views/VistaFrame.tsx'
import { WidgetCard } from '#widgets/WidgetCard.tsx'

const isPageWidget = ({ tipo }: WidgetRecord) => tipo === 'vista'

/** Shows the widgets of the section in one column, beginning with those that are whole pages. */
export function SectionPreview({ widgets, revision }: { widgets: WidgetRecord[]; revision: number }) {
  return (
    <div className="flex animate-fade-in flex-col gap-3.5">
      {widgets
        .toSorted((a, b) => Number(isPageWidget(b)) - Number(isPageWidget(a)))
        .map((w) =>
          isPageWidget(w) ? (
            <VistaFrame key={w.id} id={w.id} title={w.titulo} alto={w.fuente?.alto} rev={revision} />
          ) : (
            <WidgetCard key={w.id} w={w} count={widgets.length} />
          ),
        )}
    </div>
  )
}
