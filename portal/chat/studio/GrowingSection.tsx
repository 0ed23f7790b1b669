import { useEffect, useMemo, useRef, useState } from 'react'
import { scrollBehavior } from '#base/useMediaQuery.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import { fnv1aBase36 } from '#widgets/revisions.ts'
import { VistaFrame } from '#widgets/views/VistaFrame.tsx'
import { WidgetCard } from '#widgets/WidgetCard.tsx'

const LEFT_ALONE_MS = 5000
const GROWING_MS = 1500

const isPage = ({ tipo }: WidgetRecord) => tipo === 'vista'
const versionOf = ({ id, titulo, tipo, fuente }: WidgetRecord) => fnv1aBase36([id, titulo, tipo, fuente])

/** Scrolls to the first new or changed widget, unless the user has just used the preview. */
function useFollowChanges(widgets: WidgetRecord[]) {
  const list = useRef<HTMLDivElement>(null)
  const known = useRef<string[]>(undefined)
  const touchedAt = useRef(0)
  const touch = () => {
    touchedAt.current = Date.now()
  }
  useEffect(() => {
    const [before, now] = [known.current, widgets.map(versionOf)]
    known.current = now
    const changed = before && list.current?.children[now.findIndex((version) => !before.includes(version))]
    if (!changed || Date.now() - touchedAt.current < LEFT_ALONE_MS) return
    // A new card starts as a small placeholder. Keep it visible while it grows.
    const growth = new ResizeObserver(() => changed.scrollIntoView({ block: 'nearest', behavior: scrollBehavior() }))
    growth.observe(changed)
    const timer = setTimeout(() => growth.disconnect(), GROWING_MS)
    return () => {
      clearTimeout(timer)
      growth.disconnect()
    }
  }, [widgets])
  return { ref: list, onWheel: touch, onPointerDown: touch, onKeyDown: touch }
}

/**
 * A section in one column, its pages first. New widgets are highlighted here; a changed widget shows its change itself.
 */
export function GrowingSection({ widgets, revision }: { widgets: WidgetRecord[]; revision: number }) {
  const ordered = useMemo(() => widgets.toSorted((a, b) => Number(isPage(b)) - Number(isPage(a))), [widgets])
  const list = useFollowChanges(ordered)
  const [first] = useState(() => new Set(widgets.map(({ id }) => id)))
  return (
    <div {...list} className="flex animate-fade-in flex-col gap-3.5">
      {ordered.map((w) => (
        <div key={w.id} className="relative rounded-card">
          {isPage(w) ? (
            <VistaFrame id={w.id} title={w.titulo} alto={w.fuente?.alto} rev={revision} />
          ) : (
            <WidgetCard w={w} count={widgets.length} />
          )}
          {!first.has(w.id) && <div className="widget-updated pointer-events-none" />}
        </div>
      ))}
    </div>
  )
}
