import type { Amount } from '#core/api/widgetRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { MISSING } from '#locale/formatNumbers.ts'
import { EmptyWidgetNotice } from '../notices.tsx'
import type { PointsProps } from '../points/BarList.tsx'
import { ChartFrame } from './ChartFrame.tsx'
import { Swatch } from './ChartTooltip.tsx'
import { seriesColors } from './colors.ts'

const DonutPlot = lazyComponent(() => import('./DonutPlot.tsx'), 'DonutPlot')

const RING_PLACEHOLDER = (
  <div className="absolute inset-0 m-auto aspect-square w-[95%] rounded-full border-18 border-ink/7" />
)

type Props = PointsProps & {
  total: Amount
  /** Formats the total, which must fit inside the ring. */
  formatShort: (value: number) => string
}

export function DonutChart({ points, fmt, formatShort, total, onPick }: Props) {
  const sizedPoints = points.flatMap(({ clave, valor }, index) =>
    valor ? { name: clave, size: Math.abs(valor), amount: valor, index } : [],
  )
  if (!sizedPoints.length) return <EmptyWidgetNotice />
  const colors = seriesColors(sizedPoints.map(({ name }) => name))
  const slices = sizedPoints.map((slice) => ({ ...slice, fill: colors.get(slice.name) }))
  const Row = onPick ? 'button' : 'div'

  return (
    // In a narrow card, the ring gets smaller. In a very narrow card, the legend moves below the ring.
    <div className="@container flex h-full flex-wrap content-center items-center justify-center gap-x-4 gap-y-2">
      <div className="relative w-57.5 max-w-full @min-[17rem]:max-w-[47%]">
        <ChartFrame
          plot={DonutPlot}
          props={{ slices, fmt, onPick }}
          placeholder={RING_PLACEHOLDER}
          className="h-57.5"
        />
        <p title={fmt(total)} className="absolute inset-0 m-auto size-fit text-center">
          <span className="block text-caption text-muted">Total</span>
          <span className="figures @min-[17rem]:@max-sm:text-heading text-title">
            {total === null ? MISSING : formatShort(total)}
          </span>
        </p>
      </div>
      <ul className="min-w-0 max-w-md flex-1 basis-32 @max-[17rem]:basis-full divide-y divide-line/60">
        {slices.map(({ name, amount, fill, index }) => (
          <li key={index}>
            <Row
              {...(onPick && { type: 'button', onClick: () => onPick(index) })}
              className={classNames(
                'grid min-h-9.5 w-full grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-x-2.5 rounded-sm py-1 text-left text-compact',
                onPick && 'hover:text-accent',
              )}
            >
              <Swatch color={fill} />
              <span title={name} className="truncate">
                {name}
              </span>
              {/* In print, always show the amount below the name, because Firefox ignores container queries when it
                  prints. */}
              <span className="figures @min-[17rem]:@max-md:col-start-2 print:col-start-2 font-semibold">
                {fmt(amount)}
              </span>
            </Row>
          </li>
        ))}
      </ul>
    </div>
  )
}
