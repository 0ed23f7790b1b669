import { type ComponentProps, type ReactNode, useMemo } from 'react'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import type { QueryState } from '../page/queryState.ts'

export type ChoiceFieldProps = Omit<ComponentProps<typeof Field>, 'children' | 'error'> & {
  /** The record's id, or empty. */
  value: string
  onChange: (id: string) => void
  /** What the empty choice reads. */
  emptyLabel?: string
}

export type Choices = Array<[id: string, text: string, code?: string]>

type Props = ChoiceFieldProps & {
  query: QueryState
  choices?: Choices
  failure: string
  /** Where the first record is made: said while there is none, which would leave the form without a way on. */
  none?: ReactNode
}

/** Chooses one record of a list that is read from the server, and says so when that failed. */
export function RecordChoice({
  value,
  onChange,
  emptyLabel,
  query,
  choices,
  failure,
  none,
  required,
  ...field
}: Props) {
  const options = useMemo(
    () =>
      [['', emptyLabel], ...(choices ?? [])].map(([id, text, code]) => (
        <option key={id} value={id} data-code={code}>
          {text}
        </option>
      )),
    [choices, emptyLabel],
  )
  const error = Boolean(query.error) && !query.isFetching && (
    <>
      {failure}
      <InlineAction onClick={query.refetch} />
    </>
  )
  // A choice that has left the list must not pass for a filled field.
  const isListed = choices?.some(([id]) => id === value)
  return (
    <Field
      {...field}
      // One mark is enough.
      required={required && !emptyLabel?.endsWith('*')}
      hint={choices?.length === 0 ? none : field.hint}
      error={error}
    >
      <Select required={required} value={isListed ? value : ''} onChange={({ target }) => onChange(target.value)}>
        {options}
      </Select>
    </Field>
  )
}
