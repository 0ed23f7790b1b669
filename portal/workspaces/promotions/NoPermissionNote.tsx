import { classNames } from '#core/ui/classNames.ts'
import { LockIcon } from '#locale/brivokUiIcons.ts'

/** Replaces a cost that the user has no permission to see. */
export const NoPermissionNote = ({ children, className }: { children: string; className?: string }) => (
  <p className={classNames('flex items-center gap-2.5 text-muted text-note', className)}>
    <span className="grid size-8 shrink-0 place-items-center rounded-full bg-hover">
      <LockIcon />
    </span>
    {children}
  </p>
)
