import type { ComponentProps } from 'react'
import { ignoreDoubleClick } from '#base/press.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'

/** A small button of a list's row. A dangerous one is only tinted: a column of red blocks would drown the list. */
export function RowButton({ danger, className, ...props }: ComponentProps<typeof ActionButton> & { danger?: boolean }) {
  return (
    <ActionButton
      type="button"
      size="sm"
      className={classNames(danger && 'border-bad/35 text-bad', className)}
      // The first half of a double click may have brought another row, or the opposite action, under the pointer.
      onClickCapture={ignoreDoubleClick}
      {...props}
    />
  )
}
