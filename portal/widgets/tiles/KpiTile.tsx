import type { KpiReference } from '#core/api/widgetRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { MinusIcon, TrendDownIcon, TrendUpIcon } from '#locale/brivokUiIcons.ts'
import { formatDateRange } from '#locale/formatDates.ts'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { kpiTone } from '../card/widgetToneAndIcon.ts'
import { toneColors } from '../charts/colors.ts'
import { Sparkline } from '../charts/Sparkline.tsx'
import type { WidgetBodyProps } from '../lazyKindComponent.tsx'
import { colorClassOfChange, formatRecordCount, higherIsBetter, metricLabel } from '../sourceLabels.ts'
import {
  fittingFontSize,
  formatCount,
  formatRatioAsPercent,
  type ValueFormat,
  widgetValueFormat,
  zeroIfRoundsToZero,
} from '../valueFormats.ts'
import { widgetSpan } from '../widgetSpan.ts'

const SIZES = {
  hero: 'clamp(30px, 10cqi, 68px)',
  compact: 'clamp(18px, 6cqi, 30px)',
  plain: 'clamp(18px, 8.6cqi, 44px)',
}
/** The share of the tile's width that the figure may take up if the trend line is beside it. */
const SHARE_BESIDE_TREND = 0.53
const BELOW_LINE_CLASS = 'mt-3 border-t pt-2.5 text-compact'

function ChangeFromPreviousPeriod({ w: widget, d: payload, change }: WidgetBodyProps & { change: number }) {
  const t = useTexts(widgetTexts)
  const Arrow = change ? (change > 0 ? TrendUpIcon : TrendDownIcon) : MinusIcon
  const { desde, hasta } = payload.periodo_anterior ?? {}
  const previous =
    desde &&
    `${t('w.prev_period')} ${formatDateRange(desde, hasta)} · ${widgetValueFormat(widget.fuente)(payload.anterior)}`
  return (
    <span title={previous} className="flex flex-wrap items-center gap-x-1">
      <b
        className={classNames(
          'figures flex items-center gap-1 font-semibold text-ink',
          colorClassOfChange(widget, change),
        )}
      >
        <Arrow className="size-3.5" />
        {change !== 0 && <span className="sr-only">{`${t(change > 0 ? 'widget.rose' : 'widget.fell')} `}</span>}
        <span>{formatRatioAsPercent(Math.abs(change))}</span>
      </b>{' '}
      {t('w.vs_prev')}
    </span>
  )
}

function ReferenceProgress({ titulo, valor, avance, format }: KpiReference & { format: ValueFormat }) {
  return (
    <div title={`${titulo}: ${format(valor)}`} className={BELOW_LINE_CLASS}>
      <p className="flex justify-between gap-3">
        <span className="text-muted">
          {titulo} · <span className="figures">{format(valor)}</span>
        </span>
        <b className="figures font-semibold">{avance == null ? MISSING : `${formatNumber(avance * 100)} %`}</b>
      </p>
      {avance != null && <ProgressBar label={titulo} done={avance * 100} className="mt-2 *:duration-300" />}
    </div>
  )
}

export function KpiTile({ w: widget, d: payload }: WidgetBodyProps) {
  const t = useTexts(widgetTexts)
  const { variante, distribucion } = widget.fuente ?? {}
  const options = widget.fuente?.presentacion ?? {}
  const format = widgetValueFormat(widget.fuente)
  const figure = format(payload.valor)
  const records = formatRecordCount(widget, payload.cantidad ?? 0)
  const isHero = variante === 'destacado' && widgetSpan(widget.ancho, distribucion) >= 6
  const size = isHero ? SIZES.hero : SIZES[variante === 'compacto' ? 'compact' : 'plain']
  const trend = variante === 'compacto' || options.tendencia === false ? [] : (payload.tendencia ?? [])
  const hasTrend = trend.filter(({ valor }) => valor != null).length >= 3
  const isTrendBeside = hasTrend && options.disposicion === 'horizontal'

  return (
    <div
      className={classNames(
        'flex h-full flex-col justify-between gap-x-5 gap-y-2',
        isTrendBeside && '@xs:flex-row @xs:items-end',
      )}
    >
      <div className="min-w-0 flex-1">
        <p
          title={records}
          style={{ fontSize: fittingFontSize(figure, size, isTrendBeside ? SHARE_BESIDE_TREND : 1) }}
          className={classNames(
            'figures font-bold leading-tight tracking-tight',
            payload.tono === 'alerta' && 'text-bad',
            payload.tono === 'atencion' && 'text-warn',
          )}
        >
          {figure}
        </p>
        <div className="mt-0.5 space-y-0.5 text-caption text-muted">
          <p className="flex flex-wrap gap-x-3">
            {payload.variacion != null && options.comparacion !== false && (
              <ChangeFromPreviousPeriod w={widget} d={payload} change={zeroIfRoundsToZero(payload.variacion)} />
            )}
            {payload.sin_dato ? (
              <span className="text-warn">
                {`${formatCount(payload.sin_dato)} ${t('w.no_source')} ${metricLabel(widget.fuente).toLowerCase()} ${t('w.in_source')}`}
              </span>
            ) : null}
          </p>
          {options.comparacion && payload.anterior != null && (
            <p>{`${t('w.prev_period')} ${format(payload.anterior)}`}</p>
          )}
          {options.cobertura && payload.cantidad != null && <p>{records}</p>}
        </div>
        {options.detalles !== false && payload.detalles?.length ? (
          <dl className={classNames(BELOW_LINE_CLASS, 'space-y-1')}>
            {payload.detalles.map(({ titulo, valor }, index) => (
              <div key={index} className="flex justify-between gap-3">
                <dt className="wrap-anywhere text-muted">{titulo}</dt>
                <dd className="figures">{format(valor)}</dd>
              </div>
            ))}
          </dl>
        ) : null}
        {options.referencia !== false && payload.contra && <ReferenceProgress {...payload.contra} format={format} />}
      </div>
      {hasTrend && (
        <div className={classNames('min-w-25', isTrendBeside && '@xs:flex-[0.8]')}>
          <Sparkline
            data={trend}
            tone={toneColors[kpiTone(widget, payload)]}
            tall={isHero}
            negativeIsLoss={higherIsBetter(widget)}
          />
        </div>
      )}
    </div>
  )
}
