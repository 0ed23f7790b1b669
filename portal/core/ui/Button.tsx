import { cva, type VariantProps } from 'class-variance-authority'
import type { ComponentProps } from 'react'
import { classNames } from './classNames.ts'

const BASE =
  'touch-target inline-flex shrink-0 items-center justify-center font-medium transition-colors aria-disabled:cursor-not-allowed [&_svg]:size-4 [&_svg]:shrink-0 print:hidden'
const PRIMARY = 'bg-accent text-accent-foreground not-disabled:hover:bg-accent-hover'
const GLASS = 'border border-line bg-surface/80 text-ink not-disabled:hover:bg-soft'
const GHOST = 'not-disabled:hover:bg-soft'
const DANGER = 'border border-bad/35 bg-bad/5 text-bad not-disabled:hover:bg-bad/12'

const formButton = cva(
  [
    BASE,
    'h-9 gap-2 rounded-control px-3.5 text-body disabled:cursor-not-allowed disabled:opacity-40 aria-disabled:opacity-40',
  ],
  {
    variants: {
      variant: {
        outline: GLASS,
        dark: PRIMARY,
        ghost: GHOST,
        danger: DANGER,
      },
    },
    defaultVariants: { variant: 'outline' },
  },
)

const compactButton = cva(
  [
    BASE,
    'gap-1.5 whitespace-nowrap rounded-compact text-compact disabled:pointer-events-none disabled:opacity-50 aria-disabled:opacity-50',
  ],
  {
    variants: {
      variant: {
        default: PRIMARY,
        dark: PRIMARY,
        danger: DANGER,
        outline: GLASS,
        ghost: GHOST,
        secondary: 'border border-accent/20 bg-accent-soft text-accent',
      },
      size: { default: 'h-8 px-3', sm: 'h-7 px-2.5 text-caption', icon: 'size-8' },
    },
    defaultVariants: { variant: 'outline', size: 'default' },
  },
)

type CompactButtonStyle = VariantProps<typeof compactButton> & { className?: string }

/** Returns the classes of an `ActionButton`, for links that look like one. */
export const buttonVariants = ({ className, ...variants }: CompactButtonStyle = {}) =>
  classNames(compactButton(variants), className)

/** The button of forms and pages. */
export function Button({ variant, className, ...props }: ComponentProps<'button'> & VariantProps<typeof formButton>) {
  return <button type="button" className={classNames(formButton({ variant }), className)} {...props} />
}

/** The compact button of toolbars and cards. Inside a form it submits unless it is given a type. */
export function ActionButton({ variant, size, className, ...props }: ComponentProps<'button'> & CompactButtonStyle) {
  return <button className={buttonVariants({ variant, size, className })} {...props} />
}

/** A button that shows only an icon; `label` is what a screen reader says. */
export function IconButton({ label, className, ...props }: ComponentProps<'button'> & { label: string }) {
  const classes =
    'touch-target relative inline-grid size-8 shrink-0 place-items-center rounded-compact text-muted transition-colors not-disabled:hover:bg-hover not-disabled:hover:text-ink disabled:cursor-not-allowed disabled:opacity-50 aria-disabled:cursor-not-allowed aria-disabled:opacity-50 aria-expanded:text-ink aria-pressed:bg-hover aria-pressed:text-ink [&_svg]:size-4.5 print:hidden'
  return <button type="button" aria-label={label} className={classNames(classes, className)} {...props} />
}
