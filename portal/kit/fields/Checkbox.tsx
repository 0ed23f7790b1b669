import { CheckIcon, MinusIcon } from '#locale/brivokUiIcons.ts'
import { Choice, type ChoiceProps, TICK_BOX } from './Choice.tsx'

/** A yes/no choice that is saved with its form. `mixed` is for "select all" while only some rows are selected. */
export function Checkbox({ mixed = false, ...props }: ChoiceProps & { mixed?: boolean }) {
  const Mark = mixed ? MinusIcon : CheckIcon
  return (
    <Choice
      {...props}
      type="checkbox"
      ref={(box) => {
        if (box) box.indeterminate = mixed
      }}
      inputClassName={`${TICK_BOX} rounded-sm checked:bg-accent indeterminate:border-accent indeterminate:bg-accent`}
    >
      <Mark
        strokeWidth={3.5}
        className="pointer-events-none invisible size-3 text-accent-foreground pointer-coarse:relative peer-checked:visible peer-indeterminate:visible"
      />
    </Choice>
  )
}
