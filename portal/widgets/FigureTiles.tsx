import type { ComponentProps, ReactNode } from 'react'
import { StatTile } from '#kit/page/StatTile.tsx'

/** Arranges tiles in rows of one, two or four, depending on the widget's width. */
export const FigureTiles = ({ children }: { children: ReactNode }) => (
  <div className="@container">
    <div className="grid @4xl:grid-cols-4 @sm:grid-cols-2 grid-cols-1 gap-2.5 in-data-flat:gap-3.5 @3xl:in-data-flat:gap-4.5 @xs:@max-sm:in-data-flat:grid-cols-2">
      {children}
    </div>
  </div>
)

/** A figure on a soft background. In a widget without a frame, the tile looks like a card. */
export const FigureTile = (props: Omit<ComponentProps<typeof StatTile>, 'className'>) => (
  <StatTile
    {...props}
    className="relative in-data-flat:rounded-card rounded-control border-0 bg-soft/70 in-data-flat:bg-surface in-data-flat:shadow-card"
  />
)
