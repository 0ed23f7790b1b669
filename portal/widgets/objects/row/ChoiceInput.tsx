import { useMemo } from 'react'
import { optionsOf } from '#kit/fields/optionsOf.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { MISSING } from '#locale/formatNumbers.ts'

/** Only text inputs support `autoFocus`. */
export type InputProps = { value: string; onChange: (text: string) => void; disabled?: boolean; autoFocus?: boolean }
export type Choice = readonly [value: string, label: string]

/** Keeps disabled inputs readable, because users who may not edit read the row there. */
export const READABLE_WHEN_DISABLED = 'disabled:bg-soft disabled:opacity-100!'

type Props = InputProps & {
  choices: readonly Choice[]
  /** The label of a stored value that is no longer a choice. By default, the value itself. */
  unlistedLabel?: string
}

export function ChoiceInput({ value, onChange, disabled, choices, unlistedLabel = value }: Props) {
  const options = useMemo(() => {
    const unlisted: Choice[] = value && !choices.some(([known]) => known === value) ? [[value, unlistedLabel]] : []
    return optionsOf([['', MISSING], ...unlisted, ...choices])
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
