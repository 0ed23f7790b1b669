import { classNames } from '#core/ui/classNames.ts'

export const ActivityDot = ({ busy }: { busy: boolean }) => (
  <span
    className={classNames('size-1.75 shrink-0 rounded-full', busy ? 'bg-accent motion-safe:animate-pulse' : 'bg-ok')}
  />
)
