import { useCallback, useLayoutEffect, useRef, useState } from 'react'
import { focusElementAfterMove } from '#base/bringIntoView.ts'
import { clamp } from '#base/values.ts'
import type { SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import type { Decision } from './useMatchDecisions.ts'

export type Direction = 'first' | 'last' | 'next' | 'prev'

/**
 * Manages keyboard focus in the list: only one card is a tab stop, and keys move between cards. After a decision, focus
 * stays on the decided card or, if that card disappears, moves to the one that replaces it.
 */
export function useMatchListFocus(shown: SettlementMatch[], decision: Decision | undefined, busy: boolean) {
  const cards = useRef(new Map<string, HTMLElement>()).current
  const filters = useRef<HTMLFieldSetElement>(null)
  const handledDecision = useRef<Decision>(undefined)
  // The displayed order of the matches. Callbacks read it from this ref, so that they never change and do not re-render
  // the cards.
  const order = useRef(shown)
  const [lastFocused, setLastFocused] = useState<string>()

  useLayoutEffect(() => {
    const hasChanged = order.current !== shown
    order.current = shown
    if (!decision || decision === handledDecision.current || (busy && !hasChanged)) return
    if (!busy) handledDecision.current = decision
    const decided = cards.get(decision.match.id)
    const focused = document.activeElement
    // If the user has moved to another card in the meantime, leave focus there: the next key press is meant for that
    // card.
    if (focused !== document.body && !decided?.contains(focused)) return
    const replacement = shown[decision.index] ?? shown.at(-1)
    if (replacement) focusElementAfterMove(decided ?? cards.get(replacement.id))
    else filters.current?.querySelector<HTMLElement>('[aria-pressed=true]')?.focus()
  }, [shown, decision, busy, cards])

  const register = useCallback(
    (id: string, card: HTMLElement | null) => void (card ? cards.set(id, card) : cards.delete(id)),
    [cards],
  )
  const indexOfCard = useCallback((id: string) => order.current.findIndex((match) => match.id === id), [])
  const moveFocus = useCallback(
    (id: string, direction: Direction) => {
      const [index, last] = [indexOfCard(id), order.current.length - 1]
      const target = order.current[clamp({ first: 0, last, next: index + 1, prev: index - 1 }[direction], 0, last)]
      const card = target?.id === id ? undefined : cards.get(target?.id ?? '')
      card?.focus({ preventScroll: true })
      card?.scrollIntoView({ block: 'nearest' })
    },
    [cards, indexOfCard],
  )

  const activeId = (shown.find(({ id }) => id === lastFocused) ?? shown[0])?.id
  return { activeId, activate: setLastFocused, register, indexOfCard, moveFocus, filters }
}
