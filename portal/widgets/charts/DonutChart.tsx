import type { Amount } from '#core/api/widgetRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { MISSING } from '#locale/formatNumbers.ts'
import { EmptyWidgetNotice } from '../notices.tsx'
import type { PointsProps } from '../points/BarList.tsx'
import { ChartFrame } from './ChartFrame.tsx'
import { Swatch } from './ChartTooltip.tsx'
import { seriesColors } from './colours.ts'

const DonutPlot = lazyComponent(() => import('./DonutPlot.tsx'), 'DonutPlot')

type Props = PointsProps & { total: Amount /** For the total inside the ring. */; shortFmt: (value: number) => string }

export function DonutChart({ points, fmt, shortFmt, total, onPick }: Props) {
  const sized = points.flatMap(({ clave, valor }, index) =>
    valor ? { name: clave, size: Math.abs(valor), amount: valor, index } : [],
  )
  if (!sized.length) return <EmptyWidgetNotice />
  const colours = seriesColors(sized.map(({ name }) => name))
  const slices = sized.map((slice) => ({ ...slice, fill: colours.get(slice.name) }))
  const Line = onPick ? 'button' : 'div'

  return (
    <div className="flex h-full flex-wrap content-center items-center justify-center gap-x-5 gap-y-2">
      <div className="relative w-57.5 max-w-full">
        <ChartFrame plot={DonutPlot} props={{ slices, fmt, onPick }} className="h-57.5" />
        <p title={fmt(total)} className="absolute inset-0 m-auto size-fit text-center">
          <span className="block text-caption text-muted">Total</span>
          <span className="figures text-title">{total === null ? MISSING : shortFmt(total)}</span>
        </p>
      </div>
      <ul className="min-w-0 max-w-md flex-1 basis-54 divide-y divide-line/60">
        {slices.map(({ name, amount, fill, index }) => (
          <li key={index}>
            <Line
              {...(onPick && { type: 'button', onClick: () => onPick(index) })}
              className={classNames(
                'flex h-9.5 w-full items-center gap-2.5 rounded-sm text-compact',
                onPick && 'hover:text-accent',
              )}
            >
              <Swatch colour={fill} />
              <span title={name} className="truncate">
                {name}
              </span>
              <span className="figures ml-auto font-semibold">{fmt(amount)}</span>
            </Line>
          </li>
        ))}
      </ul>
    </div>
  )
}
