// The portfolio is inside the card of its widget, so its figures and panels have no border of their own.

import type { ReactNode } from 'react'
import { CardTitle } from '#core/ui/Card.tsx'
import type { StatTone } from '#kit/page/StatTile.tsx'
import { ChartLineIcon } from '#locale/brivokUiIcons.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import type { Cents } from '#locale/money.ts'
import { FigureTile } from '#widgets/FigureTiles.tsx'
import { gainOrLossStyle } from '#workspaces/shared/analytics/figures/changes.ts'

type Amount = { label: string; cents: Cents | null; currency: string; detail?: string | null }

export function PortfolioTile({ cents, currency, ...tile }: Amount & { icon: Icon; tone?: StatTone }) {
  return <FigureTile {...tile} value={formatCents(cents, currency)} />
}

const RESULT_TONES = { ok: 'green', bad: 'red' } as const

export function ResultTile({ cents, currency, ...tile }: Amount) {
  const { tone, className } = gainOrLossStyle(cents)
  const style = { icon: ChartLineIcon, tone: tone && RESULT_TONES[tone], valueClassName: className }
  return <FigureTile {...tile} {...style} value={formatCents(cents, currency)} />
}

export const ThreeTiles = ({ children }: { children: ReactNode }) => (
  <div className="grid @xl:grid-cols-3 grid-cols-1 gap-2.5">{children}</div>
)

export const IconChip = ({ icon: Icon }: { icon: Icon }) => (
  <span className="grid size-7 shrink-0 place-items-center rounded-compact bg-accent-soft text-accent">
    <Icon />
  </span>
)

export const PortfolioPanel = ({ icon, title, children }: { icon: Icon; title: string; children: ReactNode }) => (
  <div className="min-w-0 pt-2">
    <div className="mb-2.5 flex items-center gap-2.5">
      <IconChip icon={icon} />
      <CardTitle>{title}</CardTitle>
    </div>
    {children}
  </div>
)
