// The building blocks for previews of documents, and for the schematic pictures that replace missing previews.
import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import './previews.css'

type Box = { className?: string; children?: ReactNode }

/** The gray area around a page or a slide. */
export function PreviewBackdrop({ className, children }: Box) {
  return (
    <div className={classNames('flex h-105 justify-center overflow-hidden bg-soft p-4 sm:p-6', className)}>
      {children}
    </div>
  )
}

/** A white sheet of paper. */
export function DocumentPage({ className, children }: Box) {
  return (
    <div className={classNames('paper wrap-anywhere w-full rounded-sm p-6 shadow-card sm:p-9', className)}>
      {children}
    </div>
  )
}

type SlideProps = Box & { strip?: string; footer: [left: string, right: string] }

/** A slide of a presentation. `className` sets its maximum width. */
export function Slide({ strip = 'bg-accent', footer: [left, right], className, children }: SlideProps) {
  return (
    <div
      className={classNames('paper @container w-full self-center overflow-hidden rounded-sm shadow-card', className)}
    >
      <div className="flex aspect-video min-h-0 flex-col">
        <div className={classNames('h-1.5 shrink-0', strip)} />
        <div className="slide-body flex min-h-0 flex-1 flex-col">
          <div className="flex min-h-0 flex-1 flex-col overflow-hidden">{children}</div>
          <div className="figures flex justify-between gap-4 text-[0.85em] text-muted">
            <span className="truncate">{left}</span>
            <span className="shrink-0">{right}</span>
          </div>
        </div>
      </div>
    </div>
  )
}

/** A gray bar in place of a line of text. */
export const TextPlaceholder = ({ width, className }: { width?: string; className?: string }) => (
  <div style={{ width }} className={classNames('h-2 shrink-0 rounded-full bg-line', className)} />
)

export const Badge = ({ className = 'bg-(--paper-green) text-white', children }: Box) => (
  <span className={classNames('shrink-0 rounded-md px-1.5 py-0.5 text-pill', className)}>{children}</span>
)

/** The green strip above the rows of a spreadsheet. */
export const SheetStrip = ({ children }: Box) => (
  <div className="flex h-10 items-center gap-2 bg-(--paper-green-soft) px-4 text-(--paper-green) text-caption">
    {children}
  </div>
)
