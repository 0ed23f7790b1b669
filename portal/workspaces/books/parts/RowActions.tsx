import type { ComponentProps, ReactNode } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'

export const RowActions = ({ children }: { children: ReactNode }) => (
  <div className="-my-1 flex items-center justify-end gap-0.5 print:hidden">{children}</div>
)

type Props = Omit<ComponentProps<'button'>, 'onClick'> & { onClick: () => unknown; danger?: boolean }

/** A button in a table row. Clicking it does not open the row. */
export function RowAction({ onClick, danger, disabled, className, ...button }: Props) {
  return (
    <ActionButton
      {...button}
      type="button"
      variant="ghost"
      size="sm"
      // Do not use `disabled`: clicking a disabled button would open the row, and the button would lose keyboard focus.
      aria-disabled={disabled || undefined}
      onClick={(event) => {
        event.stopPropagation()
        if (!disabled) onClick()
      }}
      className={classNames('px-2', danger ? 'text-bad' : 'text-accent', className)}
    />
  )
}
