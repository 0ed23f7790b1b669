import { type ComponentProps, type ReactNode, useEffect, useEffectEvent, useMemo } from 'react'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import type { QueryState } from '../page/queryState.ts'

export type ChoiceFieldProps = Omit<ComponentProps<typeof Field>, 'children' | 'error'> & {
  /** The id of the record, or an empty text. */
  value: string
  onChange: (id: string) => void
  /**
   * Called instead of `onChange` if the chosen record has disappeared from the list, for example after a change of
   * company. If the form keeps the record for the next entry, use `draft.fill` here, which does not count as an unsaved
   * change.
   */
  onRemoved?: () => void
  /** The label of the empty option. */
  emptyLabel?: string
}

export type Choices = Array<[id: string, text: string, code?: string]>

type Props = ChoiceFieldProps & {
  query: QueryState
  choices?: Choices
  failure: string
  /**
   * Shown if the list is empty, for example a link to create the first record. Otherwise the user could not continue.
   */
  none?: ReactNode
}

/** A select for the records of a list that is fetched from the server, with an error message if that fails. */
export function RecordChoice({
  value,
  onChange,
  emptyLabel,
  query,
  choices,
  failure,
  none,
  onRemoved,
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
  // If the chosen record is no longer in the list, the field must count as empty.
  const isListed = choices?.some(([id]) => id === value)
  // An optional field now shows its empty option, such as the main warehouse, so the form must not send the old record.
  // A required field need not be cleared, because the form cannot be submitted.
  const mustClear = Boolean(!required && value && choices && !isListed)
  const clear = useEffectEvent(() => (onRemoved ? onRemoved() : onChange('')))
  useEffect(() => {
    if (mustClear) clear()
  }, [mustClear])
  return (
    <Field
      {...field}
      // `Field` adds an asterisk to the label of a required field. Leave it out if the empty option already ends with
      // an asterisk.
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
