import type { ComponentProps } from 'react'
import { ignoreDoubleClick } from '#base/clicks.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'

/**
 * A small button in a list row. `danger` only tints it, since a column of solid red buttons would dominate the list.
 */
export function RowButton({ danger, className, ...props }: ComponentProps<typeof ActionButton> & { danger?: boolean }) {
  return (
    <ActionButton
      type="button"
      size="sm"
      className={classNames(danger && 'border-bad/35 text-bad', className)}
      // Ignore the second click of a double click: the first one may have moved another row, or a button with the
      // opposite action, under the pointer.
      onClickCapture={ignoreDoubleClick}
      {...props}
    />
  )
}
