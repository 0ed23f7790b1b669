import { type ReactNode, useEffect, useRef } from 'react'
import { classNames } from '#core/ui/classNames.ts'

export function LetterSquare({ letter, className }: { letter: string; className?: string }) {
  return (
    <span
      aria-hidden="true"
      className={classNames(
        'grid size-10 shrink-0 place-items-center rounded-control bg-accent-soft text-accent text-heading',
        className,
      )}
    >
      {letter || '·'}
    </span>
  )
}

type Props = { back: ReactNode; letter: string; title: string; pills?: ReactNode; facts: string; children: ReactNode }

/**
 * The heading of the editor and of the invoice sheet. It takes the focus when it is mounted, unless an input has it
 * already.
 */
export function VoucherHeading({ back, letter, title, pills, facts, children }: Props) {
  const heading = useRef<HTMLHeadingElement>(null)
  useEffect(() => {
    if (!(document.activeElement instanceof HTMLInputElement)) heading.current?.focus({ preventScroll: true })
  }, [])
  return (
    <header className="flex flex-wrap items-center gap-x-3 gap-y-2.5">
      {back}
      <div className="flex min-w-0 grow basis-64 items-center gap-3">
        <LetterSquare letter={letter} />
        <div className="min-w-0">
          <div className="flex flex-wrap items-center gap-x-2.5 gap-y-1">
            <h2 ref={heading} tabIndex={-1} className="text-heading outline-none">
              {title}
            </h2>
            {pills}
          </div>
          <p className="wrap-anywhere text-muted text-note">{facts}</p>
        </div>
      </div>
      <div className="flex flex-wrap items-center gap-2 print:hidden">{children}</div>
    </header>
  )
}
