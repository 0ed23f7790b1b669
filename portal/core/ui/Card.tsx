import type { ComponentProps, ElementType, ReactNode } from 'react'
import { classNames } from './classNames.ts'

const CARD_CLASS = 'rounded-card border border-line bg-surface'

export function Card({ className, ...props }: ComponentProps<'div'>) {
  return <div data-card="" className={classNames(CARD_CLASS, className)} {...props} />
}

export function CardHeader({ className, ...props }: ComponentProps<'div'>) {
  return <div className={classNames('flex items-start gap-2.5', className)} {...props} />
}

export function CardTitle({ as: Heading = 'h3', className, ...props }: ComponentProps<'h3'> & { as?: ElementType }) {
  return <Heading className={classNames('truncate font-semibold text-card', className)} {...props} />
}

export function CardDescription({ className, ...props }: ComponentProps<'p'>) {
  return <p className={classNames('truncate text-muted text-note', className)} {...props} />
}

export function CardContent({ className, ...props }: ComponentProps<'div'>) {
  return <div className={classNames('min-w-0 flex-1', className)} {...props} />
}

/** Looks like a `Card`, but keeps its border on pages that hide the borders of cards. */
export function Panel({ className, children }: { className?: string; children?: ReactNode }) {
  return <div className={classNames(CARD_CLASS, className)}>{children}</div>
}
