import type { ComponentProps, ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'

type Props = {
  label: string
  /** Makes the segments larger, so that they fill the width. For use outside of card headers. */
  roomy?: boolean
  /** Needed if the children are `RadioSegment`s. */
  role?: 'radiogroup'
  className?: string
  children: ReactNode
}

const SEGMENT =
  'inline-flex h-6 items-center gap-1.5 whitespace-nowrap rounded-md px-2 text-caption text-muted transition-colors hover:text-ink [&_svg]:size-3.5'
const ROOMY = '*:h-7 *:grow *:justify-center *:px-2.5 *:text-compact'

/** A few choices side by side, with the selected one highlighted. */
export function Segments({ label, roomy, role, className, children }: Props) {
  return (
    <fieldset
      role={role}
      aria-label={label}
      className={classNames('flex min-w-0 flex-wrap rounded-compact bg-hover p-0.5', roomy && ROOMY, className)}
    >
      {children}
    </fieldset>
  )
}

export function Segment({ pressed, ...props }: ComponentProps<'button'> & { pressed: boolean }) {
  return (
    <button
      type="button"
      aria-pressed={pressed}
      className={`${SEGMENT} touch-target aria-disabled:opacity-50 aria-pressed:bg-surface aria-pressed:text-ink aria-pressed:shadow-card dark:aria-pressed:bg-ink/12`}
      {...props}
    />
  )
}

/** A segment that is a radio button in a form. */
export function RadioSegment({ children, ...input }: ComponentProps<'input'>) {
  return (
    <label
      className={`${SEGMENT} relative pointer-coarse:min-h-10 has-checked:bg-surface has-checked:text-ink has-checked:shadow-card dark:has-checked:bg-ink/12`}
    >
      <input type="radio" className="absolute inset-0 size-full cursor-pointer appearance-none rounded-md" {...input} />
      {children}
    </label>
  )
}
