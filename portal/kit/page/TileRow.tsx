import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'

// If the number of tiles is odd, the last tile is as wide as two. `--tile-span` keeps its digits as small as those of
// the other tiles.
const COLUMNS =
  'grid grid-cols-2 gap-3 low:gap-2.5! @max-3xl:*:odd:last:col-span-2 @max-3xl:*:odd:last:[--tile-span:2.2] @3xl:auto-cols-fr @3xl:grid-flow-col @3xl:grid-cols-none @3xl:gap-4'

// Three tiles fit into one row at a smaller width than four.
const THREE_TILES =
  '@xl:has-[>:nth-child(3):last-child]:grid-cols-3 @xl:*:nth-3:last:col-span-1 @xl:*:nth-3:last:[--tile-span:1]'

/** `StatTile`s in one row, or in pairs if the container is narrow. */
export const TileRow = ({ className, children }: { className?: string; children: ReactNode }) => (
  <div className={classNames(COLUMNS, THREE_TILES, className)}>{children}</div>
)
