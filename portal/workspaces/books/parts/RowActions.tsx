import type { ComponentProps, ReactNode } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'

export const RowActions = ({ children }: { children: ReactNode }) => (
  <div className="-my-1 flex items-center justify-end gap-0.5 print:hidden">{children}</div>
)

type Props = Omit<ComponentProps<'button'>, 'onClick'> & { onClick: () => unknown; danger?: boolean }

/** A quiet button whose click does not also open its row. */
export function RowAction({ onClick, danger, disabled, className, ...button }: Props) {
  return (
    <ActionButton
      {...button}
      type="button"
      variant="ghost"
      size="sm"
      // Not `disabled`: the click would fall through to the row, and the keyboard would lose its place.
      aria-disabled={disabled || undefined}
      onClick={(event) => {
        event.stopPropagation()
        if (!disabled) onClick()
      }}
      className={classNames('px-2', danger ? 'text-bad' : 'text-accent', className)}
    />
  )
}
