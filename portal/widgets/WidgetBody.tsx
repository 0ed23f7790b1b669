import { memo } from 'react'
import { useCan } from '#core/access.ts'
import { isReconciliationKind } from '#kit/sections/kindTraits.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { WIDGET_KINDS } from './kinds.tsx'
import type { KindDrawer, WidgetBodyProps } from './lazyKind.tsx'
import { PermissionNotice, WidgetNote } from './notices.tsx'
import { BodyByShape } from './points/BodyByShape.tsx'
import { readablePoints } from './points/readablePoints.ts'
import { PointsTable } from './tables/ChartTables.tsx'
import { mixesCurrencies, sourceOf } from './valueFormats.ts'
import { areTaxLines } from './widgetCsv.ts'

/** Hands on points that every kind can draw, and the widget in the currency that they name. */
function PointsBody({ Kind, w, d, ...props }: WidgetBodyProps & { Kind: KindDrawer }) {
  const t = useTexts(widgetTexts)
  const puntos = readablePoints(d.puntos)
  // Each tax line bears its own currency.
  const [first] = areTaxLines(puntos) ? [] : puntos
  if (first && mixesCurrencies(puntos, w.fuente)) {
    return (
      <>
        <PointsTable w={w} points={puntos} />
        <WidgetNote>{t('widget.mixed_currencies')}</WidgetNote>
      </>
    )
  }
  return <Kind {...props} w={first ? { ...w, fuente: sourceOf(first, w.fuente) } : w} d={{ ...d, puntos }} />
}

/** Remembered, so that a card which only opens its menu or starts a request draws no chart again. */
export const WidgetBody = memo(function WidgetBody(props: WidgetBodyProps) {
  const { w, d } = props
  const can = useCan()
  const t = useTexts(widgetTexts)
  if (w.tipo === 'impuestos' && !can('ver_impuestos')) return <PermissionNotice missing={t('widget.needs_taxes')} />
  if (isReconciliationKind(w) && !can('ver_conciliacion')) {
    return <PermissionNotice missing={t('widget.needs_reconciliation')} />
  }
  const Kind = (Object.hasOwn(WIDGET_KINDS, w.tipo) && WIDGET_KINDS[w.tipo]) || BodyByShape
  return d.puntos ? <PointsBody key={w.tipo} Kind={Kind} {...props} /> : <Kind key={w.tipo} {...props} />
})
