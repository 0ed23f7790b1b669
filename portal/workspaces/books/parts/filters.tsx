import type { ReactNode } from 'react'
import type { BookPeriod } from '#core/api/ledgerRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'

/** A row with the report's filters on the left, and its messages and buttons (`end`) on the right. */
export function FilterRow({ end, children }: { end?: ReactNode; children: ReactNode }) {
  return (
    <div className="flex flex-wrap items-end gap-3 px-4.5 pt-2 pb-4 print:hidden">
      {children}
      {end && <div className="flex min-h-9 grow flex-wrap items-center gap-2 @xl:justify-end">{end}</div>}
    </div>
  )
}

export const FilterCard = (row: Parameters<typeof FilterRow>[0]) => (
  <Card className="pt-1.5 print:hidden">
    <FilterRow {...row} />
  </Card>
)

type Props = {
  value: BookPeriod
  onChange: (period: BookPeriod) => void
  /** The period that the server used. It is shown while the user has typed no date. */
  applied?: BookPeriod
  /** Whether the start date must not be after the end date. */
  ordered?: boolean
}

export function PeriodFields({ value, onChange, applied, ordered }: Props) {
  const renderDateField = (bound: keyof BookPeriod, label: string, limit: { min?: string; max?: string }) => (
    <Field label={label} className="w-34 @max-xl:w-32 @max-xl:grow">
      <DateInput
        {...(ordered && limit)}
        value={value[bound] || applied?.[bound]}
        onChange={({ target }) => onChange({ ...value, [bound]: target.value })}
      />
    </Field>
  )
  return (
    // Keep both dates in one element, so that they wrap to the next line together.
    <div className="flex flex-wrap gap-3 @max-xl:grow">
      {renderDateField('desde', 'Desde', { max: value.hasta })}
      {renderDateField('hasta', 'Hasta', { min: value.desde })}
    </div>
  )
}
