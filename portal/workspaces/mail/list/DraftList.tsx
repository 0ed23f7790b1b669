import { defaultRangeExtractor, type Range, useVirtualizer } from '@tanstack/react-virtual'
import { type KeyboardEvent, useCallback, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'
import { DraftListItem } from './DraftListItem.tsx'

const ROW_HEIGHT = 120

type Props = {
  drafts: OutgoingMailDraft[]
  /** The view and the search. When they change, the list scrolls back to its top. */
  filter?: string
  selectedId?: string
  onOpen: (id: string) => void
}

/** Renders only the visible rows. The list is a single tab stop, and the arrow keys move the focus inside it. */
export function DraftList({ drafts, filter, selectedId, onOpen }: Props) {
  const scrollBox = useRef<HTMLDivElement>(null)
  const [focusedId, setFocusedId] = useState<string>()
  const tabStopId = focusedId ?? selectedId
  const tabStop = Math.max(
    0,
    drafts.findIndex(({ id }) => id === tabStopId),
  )

  const list = useVirtualizer({
    count: drafts.length,
    getScrollElement: () => scrollBox.current,
    estimateSize: () => ROW_HEIGHT,
    overscan: 2,
    // Keep the focused row mounted when it is scrolled out of view.
    rangeExtractor: useCallback(
      (range: Range) => [...new Set([...defaultRangeExtractor(range), tabStop])].sort((a, b) => a - b),
      [tabStop],
    ),
  })

  const shownFilter = useRef(filter)
  useLayoutEffect(() => {
    if (shownFilter.current !== filter && list.scrollOffset) list.scrollToOffset(0)
    shownFilter.current = filter
  }, [filter, list])

  function moveFocusByKey(event: KeyboardEvent) {
    const nextIndex = { ArrowDown: tabStop + 1, ArrowUp: tabStop - 1, Home: 0, End: drafts.length - 1 }[event.key]
    if (nextIndex === undefined) return
    event.preventDefault()
    const next = drafts[nextIndex]
    if (!next) return
    flushSync(() => setFocusedId(next.id))
    scrollBox.current?.querySelector<HTMLElement>('[tabindex="0"]')?.focus()
  }

  return (
    <div ref={scrollBox} className="min-h-0 overflow-y-auto px-2 pb-2">
      <ul className="relative" style={{ height: list.getTotalSize() }}>
        {list.getVirtualItems().map(({ index, start }) => {
          const draft = drafts[index]
          return (
            draft && (
              <li
                key={draft.id}
                aria-posinset={index + 1}
                aria-setsize={drafts.length}
                className="absolute inset-x-0 py-px"
                style={{ top: start, height: ROW_HEIGHT }}
              >
                <DraftListItem
                  draft={draft}
                  aria-current={draft.id === selectedId || undefined}
                  tabIndex={index === tabStop ? 0 : -1}
                  onFocus={() => setFocusedId(draft.id)}
                  onKeyDown={moveFocusByKey}
                  onClick={() => onOpen(draft.id)}
                />
              </li>
            )
          )
        })}
      </ul>
    </div>
  )
}
