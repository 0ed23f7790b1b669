/*
 * Shows a name's initials in a round badge that screen readers skip, so the full name has to
 * appear as text next to it.
 */
import { initialsOf } from '#base/text.ts'
import { classNames } from '#core/ui/classNames.ts'

export function Avatar({ name, className }: { name: string; className?: string }) {
  const baseClass =
    'grid size-9 shrink-0 place-items-center rounded-full bg-accent-soft font-semibold text-accent text-caption'
  return (
    <span aria-hidden="true" className={classNames(baseClass, className)}>
      {initialsOf(name)}
    </span>
  )
}
