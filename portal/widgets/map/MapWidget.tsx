/*
 * Draws the provinces as an SVG map shaded by amount, beside a list of the top provinces, a color
 * legend and the points that match no province. `sumPointsByProvince` derives all of these from
 * `points`, and `provinceFillProps` turns each sum into a fill. The single piece of state is the
 * highlighted province, set by pointer, click or keyboard focus, which selects the caption under
 * the map and the outline drawn over it.
 */
import { useMemo, useState } from 'react'
import type { WidgetPoint } from '#core/api/widgetRecords.ts'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import type { ValueFormat } from '../valueFormats.ts'
import { ARGENTINA_PROVINCES } from './provinceOutlines.ts'
import { type Province, provinceFillProps, sumPointsByProvince } from './provinceValues.ts'

const MAX_UNMATCHED = 4
const HEADING = 'mb-1.5 text-muted text-pill uppercase tracking-wide'

/**
 * The path of a disc beside the coast. It represents the city of Buenos Aires, which is only two pixels wide on the
 * map.
 */
const CITY_CALLOUT = 'M610 349H668a17 17 0 0 1 34 0a17 17 0 0 1-34 0Z'
/**
 * The disc is part of the city's own path, so it shares the fill, the pointer and focus handlers
 * and the highlight outline with the tiny real shape.
 */
const provincePath = ({ code, path }: Province) => (code === 'ARC' ? path + CITY_CALLOUT : path)

/**
 * The index is the key because unmatched points are not merged: two of them may have the same
 * `clave`, or an empty one. `||` rather than `??` lets an empty name show `MISSING` too.
 */
const ValueList = ({ points, format }: { points: WidgetPoint[]; format: ValueFormat }) => (
  <ul className="grid grid-cols-1 gap-1.5">
    {[...points.entries()].map(([index, { clave, valor }]) => (
      <li key={index} className="flex justify-between gap-3">
        <span title={clave} className="truncate">
          {clave || MISSING}
        </span>
        <span className="figures font-semibold">{format(valor)}</span>
      </li>
    ))}
  </ul>
)

/**
 * Written by hand, not computed from `provinceFillProps`, whose opacities run from 0.16 to 0.96.
 * If that range changes, adapt these steps as well. Each value also serves as a React key, so they
 * must differ.
 */
const LEGEND_STEPS = [0.18, 0.38, 0.58, 0.78, 0.98]

/** A legend for the shades of the accent color, from "less" to "more". */
function ColorScale() {
  const t = useTexts(widgetTexts)
  return (
    <p className="mt-3 flex items-center gap-1 text-caption text-muted">
      <span className="mr-1">{t('w.map_less')}</span>
      {LEGEND_STEPS.map((opacity) => (
        <span key={opacity} style={{ opacity }} className="size-3 rounded-xs bg-accent" />
      ))}
      <span className="ml-1">{t('w.map_more')}</span>
    </p>
  )
}

export function MapWidget({ points, f: format }: { points: WidgetPoint[]; f: ValueFormat }) {
  const t = useTexts(widgetTexts)
  // The sums are recomputed when `points` is a new array, not on each hover. A caller that builds
  // the array anew on every render loses this benefit.
  const { rows, top, maxMagnitude, unmatched } = useMemo(() => sumPointsByProvince(points), [points])
  const [highlighted, setHighlighted] = useState<Province>()
  // `rows` is keyed by the province objects themselves, so the lookup works because both sides use
  // the entries of `ARGENTINA_PROVINCES`. A province without points has no row.
  const row = highlighted && rows.get(highlighted)
  const clearHighlight = () => setHighlighted(undefined)

  function labelOf(province: Province) {
    // Undefined means that the province has no points, null that none of its points has an amount.
    // The loose comparison below covers both, while a sum of 0 is formatted as a number.
    const value = rows.get(province)?.valor
    return `${province.name}: ${value == null ? t('w.map_no_value') : format(value)}`
  }
  // Stays undefined when nothing is highlighted or the province has no row, and the hint then
  // takes its place. A row without amounts still gets a caption, with its record count.
  const caption =
    row &&
    `${row.province.name}: ${format(row.valor)} · ${formatNumber(row.cantidad)} ${t('w.records', { n: row.cantidad })}`

  // Lifting a finger also fires `pointerleave`, so touch is excluded there; otherwise the caption
  // would vanish right after a tap. The outline ignores pointer events because it lies over the
  // highlighted province and would otherwise take the pointer from it.
  return (
    <div className="flex flex-wrap items-center justify-center gap-x-8 gap-y-3 [print-color-adjust:exact]">
      <div className="min-w-0 basis-75">
        {/* biome-ignore lint/a11y/useSemanticElements: an SVG has no fieldset, and an image would hide its provinces */}
        <svg
          role="group"
          aria-label={t('w.map')}
          viewBox="275 20 450 960"
          strokeLinejoin="round"
          className="mx-auto h-[var(--expanded-height,min(400px,52vh))] w-auto max-w-full"
        >
          {ARGENTINA_PROVINCES.map((province) => (
            // biome-ignore lint/a11y/noInteractiveElementToNoninteractiveRole: it is focusable only to be read out
            <path
              key={province.code}
              role="img"
              aria-label={labelOf(province)}
              tabIndex={0}
              d={provincePath(province)}
              {...provinceFillProps(rows.get(province)?.valor ?? null, maxMagnitude)}
              strokeWidth={1.1}
              onPointerEnter={() => setHighlighted(province)}
              onPointerLeave={({ pointerType }) => pointerType !== 'touch' && clearHighlight()}
              onClick={() => setHighlighted(province)}
              onFocus={() => setHighlighted(province)}
              onBlur={clearHighlight}
              className="stroke-quiet outline-none transition-[fill-opacity] duration-150"
            >
              <title>{labelOf(province)}</title>
            </path>
          ))}
          {/* Render the outline last. Otherwise neighboring provinces would cover half of it. */}
          {highlighted && (
            <path
              key={highlighted.code}
              d={provincePath(highlighted)}
              strokeWidth={2}
              vectorEffect="non-scaling-stroke"
              className="pointer-events-none animate-fade-in fill-none stroke-accent"
            />
          )}
        </svg>
        <p className={`mt-1 min-h-8 text-balance text-center text-caption ${caption ? 'font-semibold' : 'text-muted'}`}>
          {caption ?? t('w.map_hint')}
        </p>
      </div>
      <div className="min-w-0 basis-75 text-compact">
        <p className={HEADING}>{t('w.map_top')}</p>
        {top.length ? (
          <ValueList points={top.map(({ province, valor }) => ({ clave: province.name, valor }))} format={format} />
        ) : (
          <p className="text-muted">{t('w.map_no_data')}</p>
        )}
        <ColorScale />
        {unmatched.length > 0 && (
          <div className="mt-3 border-line border-t pt-3">
            <p className={HEADING}>{t('w.map_unmatched')}</p>
            <ValueList points={unmatched.slice(0, MAX_UNMATCHED)} format={format} />
            {unmatched.length > MAX_UNMATCHED && (
              <p className="mt-1.5 text-muted">+{unmatched.length - MAX_UNMATCHED}</p>
            )}
          </div>
        )}
      </div>
    </div>
  )
}
