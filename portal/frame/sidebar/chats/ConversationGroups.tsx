/*
 * Shows the conversations under day headings in a scrolling list with its own scroll rail. The
 * groups are flattened into one array of lines, and the heights and the visible lines refer to
 * that array by index, so all three must keep the same order. Scrolling updates both the choice of
 * rendered lines and the rail. A clock and the list of background tasks supply what the rows need
 * for their ages and marks.
 */
import { useQuery } from '@tanstack/react-query'
import { type UIEvent, useMemo, useState } from 'react'
import { useNow } from '#base/useNow.ts'
import type { ConversationSummary } from '#core/api/conversationRecords.ts'
import type { ActiveTask } from '#core/api/workRecords.ts'
import { activeTasksQuery } from '#core/queries.ts'
import { ScrollRail } from '#kit/lists/ScrollRail.tsx'
import { useScrollRail } from '#kit/lists/useScrollRail.ts'
import { useLanguage } from '#locale/language.ts'
import { useArrowKeyNavigation } from '../useArrowKeyNavigation.ts'
import { ConversationRow } from './ConversationRow.tsx'
import { groupConversationsByDay } from './conversationAge.ts'
import { useVisibleLines } from './useVisibleLines.ts'

/**
 * Positions are calculated from this number and never measured, so a heading that needs more room
 * would run into the line below it.
 */
const HEADING_HEIGHT = 36
const END_PADDING = 12
/**
 * One minute is the finest step in the ages that the rows show.
 */
const CLOCK_MS = 60_000

/** A group's title, or one of its conversations. */
type Line = string | ConversationSummary

/**
 * The prefixes keep a conversation apart from a heading, even if its id equals the heading's text.
 */
const getLineKey = (line: Line | undefined) => (typeof line === 'object' ? `c:${line.id}` : `g:${line}`)

/**
 * Tasks that are still 'en_curso' are ignored, and the leading 0 is the result if none is left.
 * With tasks that ended at 500 and 900 and one still running, the result is 900.
 */
const getLastTaskEndTime = (tasks: ActiveTask[], id: string) =>
  Math.max(
    0,
    ...tasks.filter(({ conv, estado }) => conv === id && estado !== 'en_curso').map((task) => task.finished_at ?? 0),
  )

type Props = {
  conversations: ConversationSummary[]
  rowHeight: number
  onNavigate?(): void
}

/** The conversations, grouped by day. Only the visible rows are rendered, because some users have thousands. */
export function ConversationGroups({ conversations, rowHeight, onNavigate }: Props) {
  const language = useLanguage()
  const now = useNow(true, CLOCK_MS)
  const tasks = useQuery(activeTasksQuery).data?.tareas ?? []
  // Two levels must be flattened: [['Hoy', [a, b]]] becomes ['Hoy', a, b].
  const lines: Line[] = useMemo(
    () => groupConversationsByDay(conversations, language, now).flat(2),
    [conversations, language, now],
  )
  const { ref, rail, update, jump } = useScrollRail([lines.length])
  const [focusedKey, setFocusedKey] = useState<string>()
  // The row is remembered by key, not by index, so it is still found after the list changes or it
  // moves to another day. The result is -1 if no row was focused yet or the row is gone.
  const focused = useMemo(() => lines.findIndex((line) => getLineKey(line) === focusedKey), [lines, focusedKey])

  // With a row height of 34, a heading and two rows give 36, 34 and 34. That makes a total of 104,
  // and 116 with the padding at the end.
  const heights = useMemo(
    () => lines.map((line) => (typeof line === 'string' ? HEADING_HEIGHT : rowHeight)),
    [lines, rowHeight],
  )
  // The row that was last used stays rendered when it scrolls away, because it may have the focus or contain a
  // half-typed name.
  const { visibleLines, total, updateScrollTop } = useVisibleLines(heights, Math.max(0, focused))

  const arrowKeyProps = useArrowKeyNavigation()

  function onScroll({ currentTarget }: UIEvent) {
    updateScrollTop(currentTarget.scrollTop)
    update()
  }

  return (
    <div className="relative min-h-0 flex-1">
      <div ref={ref} onScroll={onScroll} className="h-full overflow-y-auto pr-3 pl-1 [scrollbar-width:none]">
        <ul {...arrowKeyProps} className="relative" style={{ height: total + END_PADDING }}>
          {visibleLines.map(({ index, ...position }) => {
            // `index` counts in the whole list, not among the visible lines. The rest of the
            // entry, `top` and `height`, places the absolutely positioned item.
            const line = lines[index]
            return (
              <li
                key={getLineKey(line)}
                style={position}
                onFocus={() => setFocusedKey(getLineKey(line))}
                className="absolute inset-x-0"
              >
                {typeof line === 'object' ? (
                  <ConversationRow
                    c={line}
                    now={now}
                    taskFinishedAt={getLastTaskEndTime(tasks, line.id)}
                    onNavigate={onNavigate}
                  />
                ) : (
                  <h3 className="px-2.5 pt-3.5 font-semibold text-caption text-muted">{line}</h3>
                )}
              </li>
            )
          })}
        </ul>
      </div>
      <ScrollRail rail={rail} onJump={jump} className="right-0.5" />
    </div>
  )
}
