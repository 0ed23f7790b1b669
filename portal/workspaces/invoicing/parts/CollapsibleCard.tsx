import { type ReactNode, useState } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { KeepMounted } from '#kit/page/KeepMounted.tsx'
import { ChevronDownIcon } from '#locale/brivokUiIcons.ts'

type Props = { title: string; description: string; className?: string; children: ReactNode }

/**
 * A collapsible card for rarely used content. It is closed at first, and renders its content when it is first opened.
 */
export function CollapsibleCard({ title, description, className, children }: Props) {
  const [open, setOpen] = useState(false)
  return (
    <Card className={className}>
      <h2>
        <button
          type="button"
          aria-expanded={open}
          onClick={() => setOpen(!open)}
          className="group flex w-full items-center justify-between gap-4 rounded-card px-4.5 py-4 text-left -outline-offset-2"
        >
          <span>
            <span className="block font-semibold text-card">{title}</span>
            <span className="block text-muted text-note">{description}</span>
          </span>
          <ChevronDownIcon className="size-4 shrink-0 text-muted transition-transform group-aria-expanded:rotate-180" />
        </button>
      </h2>
      <KeepMounted visible={open}>{children}</KeepMounted>
    </Card>
  )
}
