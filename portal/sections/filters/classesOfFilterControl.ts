import { classNames } from '#core/ui/classNames.ts'

/** Returns the classes of a filter control. It has the accent color while its filter is active. */
export const classesOfFilterControl = (active: unknown, className?: string) =>
  classNames(
    'field h-8 w-auto max-w-64 shrink-0 rounded-compact px-2.5 text-compact [&>svg]:text-muted',
    Boolean(active) && 'border-accent/25 bg-accent-soft text-accent [&>svg]:text-accent',
    className,
  )

/** Makes `Segments` as high as the bar's other controls. */
export const BAR_SEGMENTS = 'max-w-full shrink-0 @max-lg:max-w-none *:h-7 *:px-2.5 *:text-compact'
