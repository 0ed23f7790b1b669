/*
 * Renders the controls with which the user adapts a series chart: its shape and its switches. It
 * holds no state of its own: `view` supplies the current choices, and each click passes only the
 * changed one to `change`.
 */
import { Segment, Segments } from '#kit/fields/Segments.tsx'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { chartTexts } from '#locale/texts/charts.ts'
import { useTexts } from '#locale/translate.ts'
import { Disclosure } from '../Disclosure.tsx'
import type { SeriesChoices, SeriesInput } from './buildSeriesModel.ts'

const SHAPES = ['linea', 'area', 'columnas'] as const

/**
 * Seven keys are enough, six are not.
 */
export const hasEnoughKeysToZoom = (xs: string[]) => xs.length > 6

type Props = Pick<SeriesInput, 'kind' | 'xs' | 'visual'> & {
  view: SeriesChoices
  change: (change: Partial<SeriesChoices>) => void
}

export function SeriesOptions({ kind, xs, visual, view, change }: Props) {
  const t = useTexts(chartTexts)
  const hasDesign = Boolean(visual?.series?.length)
  // The user's choice wins. Without one, a chart with designed series leaves this undefined, which
  // presses the "original" segment, and a chart without them presses the shape of its `kind`.
  // Choosing "original" therefore means clearing `override`.
  const pressed = view.override ?? (hasDesign ? undefined : kind)
  const switches = hasEnoughKeysToZoom(xs) ? (['peak', 'zoom'] as const) : (['peak'] as const)
  return (
    <Disclosure summary={t('chart.customize')} className="mt-1 -mb-1 print:hidden">
      <div className="flex flex-wrap items-center gap-2 py-1.5">
        <Segments label={t('chart.representation')}>
          {hasDesign && (
            <Segment pressed={!pressed} onClick={() => change({ override: undefined })}>
              {t('chart.original')}
            </Segment>
          )}
          {SHAPES.map((shape) => (
            <Segment key={shape} pressed={pressed === shape} onClick={() => change({ override: shape })}>
              {t(`chart.${shape}`)}
            </Segment>
          ))}
        </Segments>
        {switches.map((name) => (
          <ToggleChip key={name} pressed={view[name]} onClick={() => change({ [name]: !view[name] })}>
            {t(`chart.${name}`)}
          </ToggleChip>
        ))}
      </div>
    </Disclosure>
  )
}
