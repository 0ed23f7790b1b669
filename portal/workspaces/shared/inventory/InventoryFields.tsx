import { useQuery } from '@tanstack/react-query'
import { type ComponentProps, useMemo } from 'react'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { RetryLink } from '../page/Notices.tsx'
import type { Reading } from '../page/reading.ts'
import { catalogueQuery, warehousesQuery } from './queries.ts'

type Props = Omit<ComponentProps<typeof Field>, 'children' | 'error'> & {
  /** The record's id, or empty. */
  value: string
  onChange: (id: string) => void
  /** What the empty choice reads. */
  emptyLabel?: string
}

type ChoiceProps = Props & { query: Reading; choices?: Array<[id: string, text: string]>; failure: string }

function RecordChoice({ value, onChange, emptyLabel, query, choices, failure, ...field }: ChoiceProps) {
  const options = useMemo(
    () =>
      [['', emptyLabel], ...(choices ?? [])].map(([id, text]) => (
        <option key={id} value={id}>
          {text}
        </option>
      )),
    [choices, emptyLabel],
  )
  const error = Boolean(query.error) && !query.isFetching && (
    <>
      {failure}
      <RetryLink onClick={query.refetch} />
    </>
  )
  // A choice that has left the list must not pass for a filled field.
  const listed = choices?.some(([id]) => id === value)
  return (
    <Field {...field} error={error}>
      <Select value={listed ? value : ''} onChange={({ target }) => onChange(target.value)}>
        {options}
      </Select>
    </Field>
  )
}

/** Chooses from the whole catalogue. */
export function ProductField({ emptyLabel = 'Elegí un producto…', ...props }: Props) {
  const query = useQuery(catalogueQuery)
  const { data } = query
  const choices = useMemo(
    (): ChoiceProps['choices'] => data?.map(({ id, sku, nombre }) => [id, `${sku} — ${nombre}`]),
    [data],
  )
  return (
    <RecordChoice
      {...props}
      emptyLabel={emptyLabel}
      query={query}
      choices={choices}
      failure="No pudimos cargar los productos."
    />
  )
}

/** Chooses among the active warehouses. For the empty choice the server takes the main one. */
export function WarehouseField({ emptyLabel = 'Depósito principal', ...props }: Props) {
  const query = useQuery(warehousesQuery)
  const choices: ChoiceProps['choices'] = query.data
    ?.filter(({ activo }) => activo)
    .map(({ id, nombre }) => [id, nombre])
  return (
    <RecordChoice
      {...props}
      emptyLabel={emptyLabel}
      query={query}
      choices={choices}
      failure="No pudimos cargar los depósitos."
    />
  )
}
