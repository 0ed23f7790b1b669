import type { ComponentProps, ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'

export function CardRows({ className, ...props }: ComponentProps<'ul'>) {
  return <ul className={classNames('divide-y divide-line *:py-2.5 *:first:pt-0 *:last:pb-0', className)} {...props} />
}

type Props = {
  /** Shown before the text, such as an icon or a date. */
  lead?: ReactNode
  title: ReactNode
  facts?: ReactNode
  problems?: string[]
  /** Shown at the right and never cut off. If the text would become too narrow, the figure wraps below it. */
  figure?: ReactNode
  underFigure?: ReactNode
  /** Status labels and actions, shown after the figure. */
  children?: ReactNode
}

function TextWithFigure({ text, figure, className }: { text: ReactNode; figure: ReactNode; className: string }) {
  return (
    <div className={classNames('flex flex-wrap items-baseline gap-x-4', className)}>
      <div className="min-w-0 flex-1 basis-28">{text}</div>
      {figure && <div className="figures ml-auto">{figure}</div>}
    </div>
  )
}

export function CardRow({ lead, title, facts, problems = [], figure, underFigure, children }: Props) {
  return (
    <li className="flex flex-wrap items-start gap-x-3 gap-y-1.5">
      {lead}
      <div className={classNames('min-w-0 flex-1', figure && children ? 'basis-72' : 'basis-48')}>
        <TextWithFigure text={title} figure={figure} className="font-semibold" />
        {(facts || underFigure) && (
          <TextWithFigure text={facts} figure={underFigure} className="text-muted text-note" />
        )}
        {problems.map((problem, index) => (
          <p key={index} className="text-note text-warn">
            {problem}
          </p>
        ))}
      </div>
      <div className="ml-auto flex empty:hidden">{children}</div>
    </li>
  )
}
