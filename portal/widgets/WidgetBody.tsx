import { memo } from 'react'
import { useCan } from '#core/access.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { WIDGET_KINDS } from './kinds.tsx'
import { isReconciliationKind } from './kindTraits.ts'
import type { WidgetBodyProps } from './lazyKind.tsx'
import { PermissionNotice } from './notices.tsx'
import { BodyByShape } from './points/BodyByShape.tsx'

/** Remembered, so that a card which only opens its menu or starts a request draws no chart again. */
export const WidgetBody = memo(function WidgetBody(props: WidgetBodyProps) {
  const { w } = props
  const can = useCan()
  const t = useTexts(widgetTexts)
  if (w.tipo === 'impuestos' && !can('ver_impuestos')) return <PermissionNotice missing={t('widget.needs_taxes')} />
  if (isReconciliationKind(w) && !can('ver_conciliacion')) {
    return <PermissionNotice missing={t('widget.needs_reconciliation')} />
  }
  const Kind = (Object.hasOwn(WIDGET_KINDS, w.tipo) && WIDGET_KINDS[w.tipo]) || BodyByShape
  return <Kind key={w.tipo} {...props} />
})
