import { useMemo } from 'react'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { MISSING } from '#locale/formatNumbers.ts'

/** The props of all inputs for fields. Only text inputs support `autoFocus`. */
export type InputProps = { value: string; onChange: (text: string) => void; disabled?: boolean; autoFocus?: boolean }
export type Choice = readonly [value: string, label: string]

/** Classes that keep a disabled input readable. Users without permission to edit still read the row in the inputs. */
export const READABLE_WHEN_DISABLED = 'disabled:bg-soft disabled:opacity-100!'

type Props = InputProps & {
  choices: readonly Choice[]
  /** The label for a stored value that is not among the choices any more. By default, the value itself. */
  unlistedLabel?: string
}

export function ChoiceInput({ value, onChange, disabled, choices, unlistedLabel = value }: Props) {
  const options = useMemo(() => {
    const unlisted: Choice[] = value && !choices.some(([known]) => known === value) ? [[value, unlistedLabel]] : []
    return renderOptions([['', MISSING], ...unlisted, ...choices])
  }, [choices, value, unlistedLabel])
  return (
    <Select
      value={value}
      onChange={({ target }) => onChange(target.value)}
      disabled={disabled}
      className={`field ${READABLE_WHEN_DISABLED}`}
    >
      {options}
    </Select>
  )
}
