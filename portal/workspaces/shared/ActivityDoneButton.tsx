import type { ComponentProps } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { CheckIcon } from '#locale/brivokUiIcons.ts'

/**
 * Marks an activity as done or pending. This is a button, not a checkbox, because its state changes only after the
 * server has saved it.
 */
export const ActivityDoneButton = ({ done, ...button }: ComponentProps<'button'> & { done?: boolean }) => (
  <button
    type="button"
    aria-label={done ? 'Marcar pendiente' : 'Marcar completada'}
    {...button}
    className={classNames(
      'touch-target mt-px grid size-5 shrink-0 place-items-center rounded-sm border transition-colors aria-disabled:opacity-40',
      done ? 'border-ok bg-ok text-surface' : 'border-muted hover:border-accent',
    )}
  >
    {done && <CheckIcon strokeWidth={3} className="size-3.5" />}
  </button>
)
