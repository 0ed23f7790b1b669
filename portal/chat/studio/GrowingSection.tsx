import { useEffect, useMemo, useRef, useState } from 'react'
import { scrollBehavior } from '#base/useMediaQuery.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import { fnv1aBase36 } from '#widgets/hashes.ts'
import { VistaFrame } from '#widgets/views/VistaFrame.tsx'
import { WidgetCard } from '#widgets/WidgetCard.tsx'

const IDLE_BEFORE_SCROLL_MS = 5000
const CARD_GROWTH_MS = 1500

const isPageWidget = ({ tipo }: WidgetRecord) => tipo === 'vista'
const hashWidget = ({ id, titulo, tipo, fuente }: WidgetRecord) => fnv1aBase36([id, titulo, tipo, fuente])

/** Scrolls to the first new or changed widget, unless the user has just used the preview. */
function useScrollToChanges(widgets: WidgetRecord[]) {
  const list = useRef<HTMLDivElement>(null)
  const known = useRef<string[]>(undefined)
  const lastUsedAt = useRef(0)
  const markUsed = () => {
    lastUsedAt.current = Date.now()
  }
  useEffect(() => {
    const [before, now] = [known.current, widgets.map(hashWidget)]
    known.current = now
    const changed = before && list.current?.children[now.findIndex((version) => !before.includes(version))]
    if (!changed || Date.now() - lastUsedAt.current < IDLE_BEFORE_SCROLL_MS) return
    // A new card starts as a small placeholder. Keep it visible while it grows.
    const growth = new ResizeObserver(() => changed.scrollIntoView({ block: 'nearest', behavior: scrollBehavior() }))
    growth.observe(changed)
    const timer = setTimeout(() => growth.disconnect(), CARD_GROWTH_MS)
    return () => {
      clearTimeout(timer)
      growth.disconnect()
    }
  }, [widgets])
  return { ref: list, onWheel: markUsed, onPointerDown: markUsed, onKeyDown: markUsed }
}

/** A section in one column, its pages first. New widgets are highlighted here; a changed widget highlights itself. */
export function GrowingSection({ widgets, revision }: { widgets: WidgetRecord[]; revision: number }) {
  const ordered = useMemo(
    () => widgets.toSorted((a, b) => Number(isPageWidget(b)) - Number(isPageWidget(a))),
    [widgets],
  )
  const list = useScrollToChanges(ordered)
  const [initialIds] = useState(() => new Set(widgets.map(({ id }) => id)))
  return (
    <div {...list} className="flex animate-fade-in flex-col gap-3.5">
      {ordered.map((w) => (
        <div key={w.id} className="relative rounded-card">
          {isPageWidget(w) ? (
            <VistaFrame id={w.id} title={w.titulo} alto={w.fuente?.alto} rev={revision} />
          ) : (
            <WidgetCard w={w} count={widgets.length} />
          )}
          {!initialIds.has(w.id) && <div className="widget-updated pointer-events-none" />}
        </div>
      ))}
    </div>
  )
}
