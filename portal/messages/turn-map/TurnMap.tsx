/*
 * Draws a rail of ticks for jumping between the questions of a conversation. The questions are
 * derived from the messages, and the reading position in the scroll box decides which one is
 * active. The visible range, the highlight and the tick that Tab reaches all follow from that
 * active index. A click or an arrow key only scrolls the box, and the active tick then changes
 * through the reading position, so there is no second state to keep in step.
 */
import { type KeyboardEvent, memo, type RefObject, useMemo } from 'react'
import { preferredScrollBehavior } from '#base/useMediaQuery.ts'
import { clamp } from '#base/values.ts'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import { classNames } from '#core/ui/classNames.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { useTexts } from '#locale/translate.ts'
import { stopAutoScroll } from '../scrollEvents.ts'
import { collectQuestions, type QuestionEntry, visibleTickRange } from './collectQuestions.ts'
import { findTurnElement, useReadingPosition } from './useReadingPosition.ts'

/**
 * Any other key gives undefined. No step is 0, so a simple truth check is enough to tell them
 * apart.
 */
const ARROW_STEPS: Partial<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1 }

/**
 * Memoized, since the ticks are rendered again whenever the messages or the reading position
 * change. This works because each prop is a string, a number or a boolean: a rebuilt entry with
 * equal values still compares as equal.
 */
const TickContent = memo(function TickContent({
  n,
  text,
  artifact,
  active,
}: QuestionEntry & { n: number; active: boolean }) {
  return (
    <>
      <span className="pointer-events-none absolute right-full mr-1 hidden w-max max-w-65 truncate rounded-compact bg-surface px-2.5 py-1.5 text-caption shadow-float group-hover/tick:block group-focus-visible/tick:block">
        <span className="figures text-muted">{n}.</span> {text.length > 70 ? `${text.slice(0, 70)}…` : text}
      </span>
      {artifact && <span className={classNames('size-1 rounded-full bg-accent', !active && 'opacity-65')} />}
      <span
        className={classNames(
          'h-0.75 rounded-full transition-all',
          active ? 'w-5 bg-accent' : 'w-3 bg-muted/45 group-hover/tick:w-4 group-hover/tick:bg-muted',
        )}
      />
    </>
  )
})

type Props = { box: RefObject<HTMLElement | null>; messages: ChatMessage[]; className?: string }

/**
 * One tick for each question, at the edge of the parent element, which must be positioned. The Tab key reaches only one
 * tick, and the arrow keys move between them.
 */
export function TurnMap({ box: scroller, messages, className }: Props) {
  const t = useTexts(chatTexts)
  const turns = useMemo(() => collectQuestions(messages), [messages])
  const { active, isScrolling } = useReadingPosition(scroller, turns)
  // A single question leaves nowhere to jump. The return has to come after the hooks above.
  if (turns.length < 2) return null
  // With 100 turns and index 59 active, this gives 45 to 73. In a short conversation `to` lies
  // beyond the last turn, which `slice` below tolerates.
  const { from, to } = visibleTickRange(turns.length, active)

  function scrollToTurn(index: number) {
    const anchor = findTurnElement(turns[index]?.id)
    // Does nothing if the question has no element on the page or the box is not mounted.
    if (!anchor || !scroller.current) return
    // When scrolling up, turn off auto-scroll. Otherwise an answer that is being written would scroll the view down
    // again.
    if (anchor.getBoundingClientRect().top < scroller.current.getBoundingClientRect().top) stopAutoScroll(anchor)
    anchor.scrollIntoView({ block: 'start', behavior: preferredScrollBehavior() })
  }

  function onKeyDown(event: KeyboardEvent) {
    const step = ARROW_STEPS[event.key]
    if (!step) return
    // Keeps the arrow key from also scrolling the page by itself.
    event.preventDefault()
    // Stops at both ends: ArrowUp on the first turn stays on the first.
    const index = clamp(active + step, 0, turns.length - 1)
    // There are buttons only for the visible range, so the index is shifted by `from`. For
    // example, with index 57 active, `from` is 43, and ArrowDown focuses button 58 - 43 = 15.
    // Without `preventScroll`, the focus could move the view on its own, apart from the scrolling
    // below.
    event.currentTarget.querySelectorAll('button')[index - from]?.focus({ preventScroll: true })
    scrollToTurn(index)
  }

  return (
    <nav
      aria-label={t('chat.turn_map')}
      onKeyDown={onKeyDown}
      className={classNames(
        'absolute top-1/2 right-1 z-2 -translate-y-1/2 transition-opacity duration-300 focus-within:opacity-100 hover:opacity-100 max-md:hidden',
        !isScrolling && 'opacity-45',
        className,
      )}
    >
      <ol>
        {turns.slice(from, to).map((turn, offset) => {
          // The position in the whole conversation, not in the visible slice. Labels, clicks and
          // the active check depend on it.
          const index = from + offset
          // The key is the turn's id, so a focused button stays the same element and keeps the
          // focus when the range shifts.
          return (
            <li key={turn.id}>
              <button
                type="button"
                aria-label={`${index + 1}. ${turn.text.slice(0, 60)}`}
                aria-current={index === active ? 'location' : undefined}
                tabIndex={index === active ? 0 : -1}
                onClick={() => scrollToTurn(index)}
                className="group/tick relative flex h-3 w-9 items-center justify-end gap-1 rounded-sm pr-2 outline-offset-0"
              >
                <TickContent {...turn} n={index + 1} active={index === active} />
              </button>
            </li>
          )
        })}
      </ol>
    </nav>
  )
}
