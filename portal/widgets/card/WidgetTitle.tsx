import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { CardDescription, CardTitle } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { isFigure, isReconciliationKind } from '#kit/sections/kindTraits.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { toneColors } from '../charts/colors.ts'
import { kpiIcon, kpiTone, widgetIcon, widgetTone } from './widgetToneAndIcon.ts'

type Props = { as?: 'h2' | 'h3'; id?: string; widget: WidgetRecord; data?: WidgetPayload; subtitle: string }

export function WidgetTitle({ as, id, widget, data, subtitle }: Props) {
  const t = useTexts(widgetTexts)
  const Icon = isFigure(widget) ? kpiIcon(widget) : widgetIcon(widget)
  const tone = isFigure(widget) && data ? kpiTone(widget, data) : widgetTone(widget)
  const isKpi = widget.tipo === 'kpi'
  return (
    <>
      {widget.tipo !== 'objeto' && !isReconciliationKind(widget) && (
        <span
          style={{ color: toneColors[tone] }}
          className="grid size-7 shrink-0 place-items-center rounded-[9px] bg-current/11"
        >
          <Icon />
        </span>
      )}
      <div className="flex min-h-7 min-w-0 flex-1 flex-col justify-center">
        <CardTitle
          as={as}
          id={id}
          title={widget.titulo}
          className={classNames(
            'wrap-anywhere line-clamp-2 whitespace-normal',
            isKpi && 'font-medium text-compact text-muted',
          )}
        >
          {widget.titulo}
        </CardTitle>
        {widget.fuente?.ayuda && <p className="wrap-anywhere text-muted text-note">{widget.fuente.ayuda}</p>}
        {subtitle && (
          <CardDescription className={classNames('whitespace-normal', isKpi && 'text-caption')}>
            {subtitle}
          </CardDescription>
        )}
        {widget.personal && (
          <span title={t('w.personal_hint')} className="mt-1 flex w-fit">
            <Pill tone="accent">{t('w.personal')}</Pill>
          </span>
        )}
      </div>
    </>
  )
}
