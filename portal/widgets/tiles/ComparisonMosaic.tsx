import type { ComparisonRow } from '#core/api/widgetRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import type { WidgetBodyProps } from '../lazyKindComponent.tsx'
import { EmptyWidgetNotice } from '../notices.tsx'
import { colorClassOfChange, isGroupedByInstitution } from '../sourceLabels.ts'
import { fittingFontSize, formatChangeInPercent, widgetValueFormat } from '../valueFormats.ts'

const MAX_TILES = 12

export function ComparisonMosaic({ w: widget, d: payload }: WidgetBodyProps) {
  const t = useTexts(widgetTexts)
  const rows = (payload.filas_comparativo ?? []).slice(0, MAX_TILES)
  if (!rows.length) return <EmptyWidgetNotice />
  const { categorias, comparacion } = widget.fuente?.presentacion ?? {}
  const isList = categorias === 'lista'
  const format = widgetValueFormat(widget.fuente)
  // Use the same font size for all tiles. Otherwise the smallest amounts, which have fewer digits, would look the
  // largest.
  const longest = rows
    .map(({ actual }) => format(actual))
    .reduce((long, text) => (text.length > long.length ? text : long))

  function formatChangeText({ actual, anterior, variacion }: ComparisonRow) {
    if (actual == null) return t('widget.no_value')
    if (variacion == null) return anterior == null ? t('widget.no_previous') : MISSING
    return `${formatChangeInPercent(variacion)} ${t('w.vs_prev')}`
  }

  return (
    <ul
      className={isList ? 'divide-y divide-line/60' : 'grid @xl:grid-cols-3 @max-[15rem]:grid-cols-1 grid-cols-2 gap-2'}
    >
      {rows.map((row, index) => (
        <li
          key={`${index} ${row.clave}`}
          className={classNames(
            'grid content-start gap-x-3 gap-y-0.5',
            isList ? 'grid-cols-[1fr_auto] items-center py-2' : '@container rounded-control bg-soft p-3',
          )}
        >
          <span title={row.clave} className={classNames('truncate text-compact', !isList && 'text-muted')}>
            {isGroupedByInstitution(widget) ? <PlatformName name={row.clave} size={18} className="flex" /> : row.clave}
          </span>
          <span
            style={isList ? undefined : { fontSize: fittingFontSize(longest, '20px') }}
            className={classNames('figures font-bold', isList ? 'text-card' : 'leading-7')}
          >
            {format(row.actual)}
          </span>
          {comparacion !== false && (
            <span
              className={classNames(
                'col-span-full text-caption text-muted',
                row.actual != null && colorClassOfChange(widget, row.variacion),
              )}
            >
              {formatChangeText(row)}
            </span>
          )}
        </li>
      ))}
    </ul>
  )
}
