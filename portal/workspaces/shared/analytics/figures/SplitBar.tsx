import { classNames } from '#core/ui/classNames.ts'
import { FigureTooltip } from './FigureTooltip.tsx'

/**
 * A segment of the bar. `width` is in percent of the whole bar; `color` is a background class. With `choice`, the
 * segment is a toggle button.
 */
type BarPart = { tip: string; width: number; color: string; choice?: { pressed: boolean; onClick: () => void } }

/** A thin bar of segments side by side. Each shows its figure in a tooltip on hover, focus or tap. */
export function SplitBar({ parts, className }: { parts: BarPart[]; className?: string }) {
  return (
    <div className={classNames('flex h-2 gap-px rounded-full bg-ink/7 [print-color-adjust:exact]', className)}>
      {parts
        .filter(({ width }) => width > 0)
        .map(({ tip, width, color, choice }) => (
          <FigureTooltip
            key={tip}
            {...(choice && { 'aria-pressed': choice.pressed, onClick: choice.onClick })}
            tip={tip}
            style={{ width: `${width}%` }}
            className={classNames(
              'relative before:absolute before:inset-x-0 before:-inset-y-3 first:rounded-l-full last:rounded-r-full',
              color,
              !choice && 'cursor-default',
            )}
          />
        ))}
    </div>
  )
}
