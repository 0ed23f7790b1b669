import type { CSSProperties } from 'react'
import { asText, clamp } from '#base/values.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { WidgetCard, type WidgetCardProps } from './WidgetCard.tsx'
import { widgetSpan } from './widgetSpan.ts'
import './sectionGrid.css'

type Props = Omit<WidgetCardProps, 'w' | 'enPanel' | 'className' | 'style'> & { widgets: readonly WidgetRecord[] }
type Group = { key: string; title: string; members: WidgetRecord[] }

/** Groups neighboring widgets with the same group title. If the title appears again later, it starts a new group. */
function groupByTitle(widgets: readonly WidgetRecord[]): Group[] {
  const groups: Group[] = []
  for (const widget of widgets) {
    const title = asText(widget.fuente?.grupo).trim()
    const last = groups.at(-1)
    if (title && title === last?.title) last.members.push(widget)
    else groups.push({ key: `group:${widget.id}`, title, members: [widget] })
  }
  return groups
}

function gridPlacementStyle({ tipo, ancho, fuente }: WidgetRecord) {
  // The grid has twelve columns. A wider span would add columns, which would make the widgets of all rows narrower.
  const span = clamp(Math.round(widgetSpan(ancho, fuente?.distribucion)) || 12, 1, 12)
  return {
    '--span': span,
    '--medium-span': span <= 6 ? 1 : 2,
    '--start': fuente?.distribucion?.nueva_fila ? 1 : 'auto',
    alignSelf: tipo === 'kpi' && fuente?.variante !== 'compacto' ? 'stretch' : 'start',
  } as CSSProperties
}

/** Shows widgets on a grid whose number of columns depends on its width. Passes all other props to each card. */
export function SectionWidgetGroup({ widgets, ...card }: Props) {
  const renderCards = (members: WidgetRecord[], placement: Pick<WidgetCardProps, 'enPanel' | 'heading'>) =>
    members.map((widget) => (
      <WidgetCard
        key={widget.id}
        {...card}
        {...placement}
        w={widget}
        className="section-grid-item"
        style={gridPlacementStyle(widget)}
      />
    ))

  // Return one flat list. In nested lists, a card would remount and lose its state when its group changes.
  const items = groupByTitle(widgets).flatMap(({ key, title, members }) => {
    if (!title) return renderCards(members, { heading: 'h2' })
    if (!members.some(({ fuente }) => fuente?.grupo_panel)) {
      return [
        <h2
          key={key}
          className="wrap-anywhere col-span-full -mb-1 not-first:mt-2 flex items-center gap-3 font-semibold text-card after:h-px after:flex-1 after:bg-ink/10"
        >
          {title}
        </h2>,
        ...renderCards(members, {}),
      ]
    }
    return (
      <Card key={key} data-widget-panel="" className="col-span-full min-w-0 border-0 pb-1 shadow-card">
        <h2 className="wrap-anywhere border-b px-4.5 py-3.5 font-semibold text-card">{title}</h2>
        <div className="@container">
          <div className="section-grid">{renderCards(members, { enPanel: true })}</div>
        </div>
      </Card>
    )
  })

  return (
    <div className="@container w-full">
      <div className="section-grid">{items}</div>
    </div>
  )
}
