import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { CardDescription, CardTitle } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { isFigure, isReconciliationKind } from '#kit/sections/kindTraits.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { toneColors } from '../charts/colours.ts'
import { kpiIcon, kpiTone, widgetIcon, widgetTone } from './widgetLook.ts'

type Props = { as?: 'h2' | 'h3'; id?: string; w: WidgetRecord; data?: WidgetPayload; subtitle: string }

export function WidgetTitle({ as, id, w, data, subtitle }: Props) {
  const t = useTexts(widgetTexts)
  const Mark = isFigure(w) ? kpiIcon(w) : widgetIcon(w)
  const tone = isFigure(w) && data ? kpiTone(w, data) : widgetTone(w)
  const isLabel = w.tipo === 'kpi'
  return (
    <>
      {w.tipo !== 'objeto' && !isReconciliationKind(w) && (
        <span
          style={{ color: toneColors[tone] }}
          className="grid size-7 shrink-0 place-items-center rounded-[9px] bg-current/11"
        >
          <Mark />
        </span>
      )}
      <div className="flex min-h-7 min-w-0 flex-1 flex-col justify-center">
        <CardTitle
          as={as}
          id={id}
          title={w.titulo}
          className={classNames(
            'wrap-anywhere line-clamp-2 whitespace-normal',
            isLabel && 'font-medium text-compact text-muted',
          )}
        >
          {w.titulo}
        </CardTitle>
        {w.fuente?.ayuda && <p className="wrap-anywhere text-muted text-note">{w.fuente.ayuda}</p>}
        {subtitle && (
          <CardDescription className={classNames('whitespace-normal', isLabel && 'text-caption')}>
            {subtitle}
          </CardDescription>
        )}
        {w.personal && (
          <span title={t('w.personal_hint')} className="mt-1 flex w-fit">
            <Pill tone="accent">{t('w.personal')}</Pill>
          </span>
        )}
      </div>
    </>
  )
}
