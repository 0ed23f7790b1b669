import { useMemo } from 'react'
import { optionsOf } from '#kit/fields/optionsOf.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { MISSING } from '#locale/formatNumbers.ts'

/** Only a box that is typed into takes `autoFocus`. */
export type InputProps = { value: string; onChange: (text: string) => void; disabled?: boolean; autoFocus?: boolean }
export type Choice = readonly [value: string, label: string]

/** For those who may only read a row, its disabled inputs are the place where they read it. */
export const STILL_READABLE = 'disabled:bg-soft disabled:opacity-100!'

type Props = InputProps & {
  choices: readonly Choice[]
  /** What stands for a stored value that is no choice any more; the value itself when absent. */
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
      className={`field ${STILL_READABLE}`}
    >
      {options}
    </Select>
  )
}
