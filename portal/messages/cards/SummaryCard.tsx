import type { ReactNode } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { type CardProps, parseCardText } from './parseCard.ts'

type Props = { title?: unknown; summary?: unknown; children?: ReactNode }

/** A card with a title, a summary and space for one action. */
export function SummaryCard({ title, summary, children }: Props) {
  const [heading, text] = [parseCardText(title), parseCardText(summary)]
  if (!heading && !text && !children) return null
  return (
    <Card className="flex flex-wrap items-center gap-x-4 gap-y-2.5 px-4 py-3.5">
      <div className="wrap-anywhere min-w-0 flex-1 basis-48 space-y-0.5">
        {heading && <p className="font-semibold text-card">{heading}</p>}
        {text && <p className="whitespace-pre-line text-compact text-muted leading-5">{text}</p>}
      </div>
      {children}
    </Card>
  )
}

export const FallbackCard = ({ card }: Pick<CardProps, 'card'>) => (
  <SummaryCard title={card.titulo} summary={card.resumen} />
)
