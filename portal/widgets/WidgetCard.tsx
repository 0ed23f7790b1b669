import { type CSSProperties, useId, useState } from 'react'
import type { SectionFilters, WidgetRecord } from '#core/api/boardRecords.ts'
import { usePlatformName } from '#core/platforms/usePlatformName.ts'
import { Card, CardHeader } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { saveCsvFile } from '#kit/download.ts'
import { DefaultErrorFallback, ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { hasNoCardInSection, hasOwnHeader, isChartKind, isReconciliationKind } from '#kit/sections/kindTraits.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import type { PickedPoint } from './actions/PointRecords.tsx'
import { WidgetDetailDrawer } from './actions/WidgetDetailDrawer.tsx'
import { useHasOwnMenuItems, WidgetOptionsMenu } from './actions/WidgetOptionsMenu.tsx'
import { type ChartActions, ChartControls, ChartMenuItems, ChartOrTableSwitch } from './card/ChartControls.tsx'
import { ExpandedChart } from './card/ExpandedChart.tsx'
import { UpdatedPill } from './card/UpdatedPill.tsx'
import { useWidgetData } from './card/useWidgetData.ts'
import { WidgetContent } from './card/WidgetContent.tsx'
import { WidgetTitle } from './card/WidgetTitle.tsx'
import { widgetSubtitle } from './card/widgetSubtitle.ts'
import { csvFileName, widgetCsv } from './widgetCsv.ts'
import './card/card.css'

export type WidgetCardProps = {
  /** The widget. */
  w: WidgetRecord
  /**
   * The number of widgets in the section. Undefined outside a section, where the card has a border and no options menu.
   */
  count?: number
  /**
   * The title of the section that contains the card. Most widgets with the same title do not show it again. Undefined
   * outside a section.
   */
  sectionTitle?: string
  filtros?: SectionFilters
  comercioNombre?: string
  /** Filters the section by the picked point. Returns false if the section has no such filter. */
  onFilter?: (key: string, value: string) => boolean
  /**
   * Shows the data that is stored in the widget's record (`datos`), without any request. The user cannot click anything
   * in the widget.
   */
  preview?: boolean
  /** Lets the user interact with a preview. */
  interactiveSnapshot?: boolean
  /** Whether the card is part of a panel that contains several cards, and so needs no frame. */
  enPanel?: boolean
  /** The heading level of the card's title. It must be one level below the heading above the card. */
  heading?: 'h2' | 'h3'
  className?: string
  style?: CSSProperties
}

function cardAppearance({ w: widget, count, sectionTitle, enPanel }: WidgetCardProps, hasFailed: boolean) {
  const inSection = sectionTitle !== undefined
  // If loading failed, keep the card's frame, because the error message has no frame.
  const isFrameless = inSection && hasNoCardInSection(widget) && !hasFailed
  const hasTitle =
    widget.tipo !== 'vista' &&
    !(inSection && widget.tipo !== 'kpi' && (widget.titulo === sectionTitle || hasOwnHeader(widget)))
  const className = classNames(
    // Use block layout in print. If a page break makes a flex column longer, the section's grid does not grow with it.
    '@container relative flex min-w-0 flex-col px-4.5 py-4 print:block',
    widget.fuente?.variante === 'compacto' && 'px-3.5 py-3',
    count !== undefined && 'border-0 shadow-card',
    (isFrameless || enPanel) && 'border-0 bg-transparent shadow-none',
    !isFrameless && widget.fuente?.presentacion?.superficie === 'suave' && 'bg-soft',
    (isFrameless || widget.tipo === 'vista' || widget.tipo === 'objeto') && 'p-0',
  )
  const headerClassName = classNames(
    'mb-3 justify-end',
    (widget.tipo === 'kpi' || widget.fuente?.presentacion?.cabecera === 'compacta') && 'mb-1.5',
    widget.tipo === 'objeto' && 'px-4.5 pt-4',
    isFrameless && (hasTitle ? '-mt-2 mb-0' : 'screen-menu -mt-3 -mb-2 print:hidden'),
    !hasTitle && widget.tipo === 'vista' && 'absolute -top-1 right-1.5 z-1',
    // Place the menu above the card's corner, because an open reconciliation run has buttons there.
    !hasTitle && isReconciliationKind(widget) && 'absolute -top-4 right-1.5 z-1',
    !hasTitle && widget.tipo === 'inversiones' && 'absolute top-2 right-4.5 z-1',
  )
  return { hasTitle, isFlat: isFrameless && !enPanel, className, headerClassName }
}

function Widget(props: WidgetCardProps) {
  const { w: widget, count, preview = false } = props
  const t = useTexts(widgetTexts)
  const titleId = useId()
  const widgetData = useWidgetData(props)
  const { data, filters } = widgetData.displayed
  const subtitle = widgetSubtitle(widgetData.displayed, t, usePlatformName())
  const [asTable, setAsTable] = useState(false)
  const [expanded, setExpanded] = useState(false)
  // The point that the user has clicked. Stored with the filters of the displayed data, so that the list of its records
  // adds up to the displayed amount.
  const [picked, setPicked] = useState<PickedPoint>()
  const closeDetail = () => setPicked(undefined)
  const layoutAction = useAction()
  const hasMenu = useHasOwnMenuItems(widget) && count !== undefined && !preview
  const { hasTitle, isFlat, className, headerClassName } = cardAppearance(props, Boolean(widgetData.error) && !data)
  const interactive = !preview || Boolean(props.interactiveSnapshot)
  const hasControls = isChartKind(widget) && interactive && data !== undefined

  const actions: ChartActions = {
    asTable,
    setAsTable,
    fetching: widgetData.fetching,
    refresh: preview ? undefined : widgetData.refetch,
    download: () =>
      data && saveCsvFile(widgetCsv(data, widgetData.displayed.widget.fuente), csvFileName(widget.titulo)),
    expanded,
    toggleExpanded: () => setExpanded(!expanded),
  }
  const content = (
    <WidgetContent
      {...widgetData}
      asTable={asTable && isChartKind(widget)}
      // In an answer, the record's own data comes from the assistant. It could name another customer than the one to whom
      // the user would credit a payment.
      preview={preview || (count === undefined && widgetData.displayed.isEmbedded)}
      interactive={interactive}
      onPick={(point) => setPicked({ w: widgetData.displayed.widget, p: point, filtros: filters })}
    />
  )

  return (
    <Card
      role="group"
      {...(hasTitle ? { 'aria-labelledby': titleId } : { 'aria-label': widget.titulo })}
      data-widget={widget.tipo}
      data-flat={isFlat || undefined}
      style={props.style}
      className={classNames(className, props.className)}
    >
      <TopProgressBar
        active={widgetData.fetching && data !== undefined}
        className="absolute inset-x-3.5 top-0 w-auto"
      />
      {(hasTitle || hasControls || hasMenu) && (
        <CardHeader className={headerClassName}>
          {hasTitle && <WidgetTitle as={props.heading} id={titleId} widget={widget} data={data} subtitle={subtitle} />}
          {(hasControls || hasMenu) && (
            <div className="widget-controls -mr-1.5 flex shrink-0 items-center gap-1 transition-opacity print:hidden">
              {hasControls && (hasMenu ? <ChartOrTableSwitch {...actions} /> : <ChartControls {...actions} />)}
              {hasMenu && (
                <WidgetOptionsMenu
                  w={widget}
                  count={count}
                  asTable={asTable}
                  setAsTable={setAsTable}
                  layoutAction={layoutAction}
                  filtros={props.filtros ?? {}}
                >
                  {hasControls && <ChartMenuItems {...actions} />}
                </WidgetOptionsMenu>
              )}
            </div>
          )}
        </CardHeader>
      )}
      <ActionLine error={layoutAction.error} dismiss={layoutAction.dismiss} className="mb-3 print:hidden" />
      {content}
      {!preview && <UpdatedPill key={widget.id} widget={widget} />}
      {expanded && (
        <ExpandedChart title={widget.titulo} subtitle={subtitle} actions={actions}>
          {content}
        </ExpandedChart>
      )}
      {picked && <WidgetDetailDrawer {...picked} onFilter={props.onFilter} onClose={closeDetail} />}
    </Card>
  )
}

/** Shows a widget in a section, a preview or the chat. If rendering fails, the card shows an error. */
export function WidgetCard(props: WidgetCardProps) {
  return (
    <ErrorBoundary
      resetKey={props.w}
      fallback={(retry, error) => (
        <Card style={props.style} className={props.className}>
          <DefaultErrorFallback error={error} retry={retry} />
        </Card>
      )}
    >
      <Widget {...props} />
    </ErrorBoundary>
  )
}
