import { CheckIcon, MinusIcon } from '#locale/brivokUiIcons.ts'
import { CheckableInput, type CheckableInputProps, TICK_BOX_CLASS } from './CheckableInput.tsx'

/** A yes/no choice that is saved with its form. `mixed` is for "select all" while only some rows are selected. */
export function Checkbox({ mixed = false, ...props }: CheckableInputProps & { mixed?: boolean }) {
  const Mark = mixed ? MinusIcon : CheckIcon
  return (
    <CheckableInput
      {...props}
      type="checkbox"
      ref={(box) => {
        if (box) box.indeterminate = mixed
      }}
      inputClassName={`${TICK_BOX_CLASS} rounded-sm checked:bg-accent indeterminate:border-accent indeterminate:bg-accent`}
    >
      <Mark
        strokeWidth={3.5}
        className="pointer-events-none invisible size-3 text-accent-foreground pointer-coarse:relative peer-checked:visible peer-indeterminate:visible"
      />
    </CheckableInput>
  )
}
