// The shapes of the gallery's drawings. Widths and heights are in per cent of the surrounding shape.
import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { repeat } from '#kit/loading/skeletonShapes.tsx'

type Shape = { className?: string; children?: ReactNode }

export const DARK = 'bg-ink/45'

export function Stroke({ width, className }: Shape & { width?: number }) {
  const style = width === undefined ? undefined : { width: `${width}%` }
  return <div className={classNames('h-1 shrink-0 rounded-full bg-ink/14', className)} style={style} />
}

export function Tile({ className, children }: Shape) {
  return <div className={classNames('min-w-0 rounded-sm bg-ink/5 p-1.5', className)}>{children}</div>
}

export function Row({ className, children }: Shape) {
  return <div className={classNames('flex min-h-0 items-center gap-1.5', className)}>{children}</div>
}

/** Distributes its children over its whole height. */
export function Column({ className, children }: Shape) {
  return (
    <div className={classNames('flex min-w-0 flex-1 flex-col justify-around self-stretch', className)}>{children}</div>
  )
}

export const Dot = ({ className }: Shape) => <Stroke className={classNames('size-1.5', className)} />

export function Bar({ height, className }: Shape & { height: number }) {
  return <div className={classNames('flex-1 self-end rounded-t-xs', className)} style={{ height: `${height}%` }} />
}

export function Level({ filled, className }: Shape & { filled: number }) {
  return (
    <div className="grow rounded-full bg-ink/8">
      <Stroke width={filled} className={classNames('bg-accent/65', className)} />
    </div>
  )
}

export function FigureTiles({ count }: { count: number }) {
  return (
    <Row className="shrink-0">
      {repeat(count, () => (
        <Tile className="flex-1 space-y-1">
          <Stroke width={45} />
          <Stroke width={75} className={DARK} />
        </Tile>
      ))}
    </Row>
  )
}
