import type { ComponentProps } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { StatTile } from '#kit/page/StatTile.tsx'

const RINGS = { accent: 'ring-accent', warn: 'ring-warn', bad: 'ring-bad', ok: 'ring-ok' }

type Props = ComponentProps<typeof StatTile> & {
  onClick: () => void
  /** Whether the filter that this tile toggles is on. The tile then has a colored ring. */
  pressed?: boolean
  ring?: keyof typeof RINGS
}

export function TileButton({ onClick, pressed, ring = 'accent', className, ...tile }: Props) {
  return (
    <button type="button" aria-pressed={pressed} onClick={onClick} className="group grid min-w-0 rounded-card">
      <StatTile
        {...tile}
        className={classNames('transition-colors group-hover:bg-soft', pressed && `ring-2 ${RINGS[ring]}`, className)}
      />
    </button>
  )
}
