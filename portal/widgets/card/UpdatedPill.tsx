import { useState } from 'react'
import { useExpiry } from '#base/useExpiry.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { fnv1aBase36 } from '../hashes.ts'

const VISIBLE_MS = 4600

function snapshotOf({ titulo, tipo, ancho, fuente }: WidgetRecord) {
  const { html, ...source } = fuente ?? {}
  return { title: titulo, layout: `${tipo} ${ancho}`, design: fnv1aBase36(html), source: fnv1aBase36(source) }
}
type Snapshot = ReturnType<typeof snapshotOf>

/** Returns the most important part that changed. Returns "both" if the design and the source changed. */
function findChangedPart(before: Snapshot, now: Snapshot) {
  const changed = (['design', 'source', 'title', 'layout'] as const).filter((part) => before[part] !== now[part])
  return changed[1] === 'source' ? 'both' : changed[0]
}

/**
 * Shows and announces for a few seconds what changed in an edited widget. The element covers the whole card, so that it
 * can highlight the card's border.
 */
export function UpdatedPill({ widget }: { widget: WidgetRecord }) {
  const t = useTexts(widgetTexts)
  const now = snapshotOf(widget)
  const [seen, setSeen] = useState(now)
  const [pill, setPill] = useState<{ change: keyof Snapshot | 'both'; count: number }>()
  const change = findChangedPart(seen, now)
  if (change) {
    setSeen(now)
    setPill({ change, count: (pill?.count ?? 0) + 1 })
  }

  useExpiry(pill, VISIBLE_MS, setPill)

  // Always render the live region. Screen readers ignore text that appears at the same time as its live region.
  return (
    <div aria-live="polite" className="pointer-events-none absolute inset-0 z-10 rounded-[inherit] print:hidden">
      {pill && (
        <div key={pill.count} className="widget-updated">
          <p
            role="status"
            className="absolute -top-3 left-4 flex h-6 items-center gap-1.5 rounded-full bg-surface px-2.5 text-pill shadow-float"
          >
            <span className="size-1.5 rounded-full bg-accent" />
            {t(`widget.changed_${pill.change}`)}
          </p>
        </div>
      )}
    </div>
  )
}
