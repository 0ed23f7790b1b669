import { memo } from 'react'
import { useCan } from '#core/access.ts'
import { isReconciliationKind } from '#kit/sections/kindTraits.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { WIDGET_KINDS } from './kinds.tsx'
import type { KindComponent, WidgetBodyProps } from './lazyKindComponent.tsx'
import { PermissionNotice, WidgetNote } from './notices.tsx'
import { normalizePoints } from './points/normalizePoints.ts'
import { SeriesOrPointsBody } from './points/SeriesOrPointsBody.tsx'
import { PointsTable } from './tables/ChartTables.tsx'
import { hasSeveralCurrencies, withCurrencyOfPoint } from './valueFormats.ts'
import { areTaxLines } from './widgetCsv.ts'

/**
 * Renders a widget whose data is a list of points. If the points have several currencies, shows a table instead of a
 * chart.
 */
function PointsBody({ Kind, w: widget, d: payload, ...props }: WidgetBodyProps & { Kind: KindComponent }) {
  const t = useTexts(widgetTexts)
  const puntos = normalizePoints(payload.puntos)
  // Tax lines need no common currency, because each of them shows its own.
  const [first] = areTaxLines(puntos) ? [] : puntos
  if (first && hasSeveralCurrencies(puntos, widget.fuente)) {
    return (
      <>
        <PointsTable w={widget} points={puntos} />
        <WidgetNote>{t('widget.mixed_currencies')}</WidgetNote>
      </>
    )
  }
  return (
    <Kind
      {...props}
      w={first ? { ...widget, fuente: withCurrencyOfPoint(first, widget.fuente) } : widget}
      d={{ ...payload, puntos }}
    />
  )
}

/**
 * Shows the widget's data with the component for its kind, or names the permission that the user lacks. Memoized, so
 * that charts do not re-render when the card only opens its menu or starts a request.
 */
export const WidgetBody = memo(function WidgetBody(props: WidgetBodyProps) {
  const { w: widget, d: payload } = props
  const can = useCan()
  const t = useTexts(widgetTexts)
  if (widget.tipo === 'impuestos' && !can('ver_impuestos'))
    return <PermissionNotice missing={t('widget.needs_taxes')} />
  if (isReconciliationKind(widget) && !can('ver_conciliacion')) {
    return <PermissionNotice missing={t('widget.needs_reconciliation')} />
  }
  const Kind = (Object.hasOwn(WIDGET_KINDS, widget.tipo) && WIDGET_KINDS[widget.tipo]) || SeriesOrPointsBody
  return payload.puntos ? (
    <PointsBody key={widget.tipo} Kind={Kind} {...props} />
  ) : (
    <Kind key={widget.tipo} {...props} />
  )
})
