import type { ReactNode } from 'react'

type Props = { label: string; children: ReactNode }

/** A row in a `dl` of totals. */
export const TotalRow = ({ label, children }: Props) => (
  <div className="flex items-baseline justify-between gap-4">
    <dt className="text-muted">{label}</dt>
    <dd className="figures whitespace-nowrap">{children}</dd>
  </div>
)

/** An entry in a `dl`, with its label above the value. */
export const LabeledValue = ({ label, children }: Props) => (
  <div className="min-w-0">
    <dt className="text-caption text-muted">{label}</dt>
    <dd className="wrap-anywhere">{children}</dd>
  </div>
)
