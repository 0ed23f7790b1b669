import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'

type Props = { label: ReactNode; className?: string; amountClassName?: string; children: ReactNode }

/** A label and its amount, for use inside a `<dl>`. */
export function AmountRow({ label, className, amountClassName, children }: Props) {
  return (
    <div className={classNames('flex items-baseline justify-between gap-3', className)}>
      <dt className="wrap-anywhere min-w-0">{label}</dt>
      <dd className={classNames('figures whitespace-nowrap font-semibold', amountClassName)}>{children}</dd>
    </div>
  )
}
