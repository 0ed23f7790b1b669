/*
 * Renders one match as a card for mouse and keyboard. The card keeps no state of its own: `open`,
 * `active` and `busy` come from the list, and clicks and keys go back to it through the callbacks.
 * While mounted, the card is registered under its id, so that the list can move focus to it. Keys
 * pressed inside the card bubble up to the fieldset, where `actionForKey` picks an effect and
 * `onKeyDown` runs it. Buttons and letter keys share one list of actions, which depends on
 * `estado`.
 */
import { type KeyboardEvent, type MouseEvent, memo, useId, useLayoutEffect, useRef } from 'react'
import { isEndOfTextSelection } from '#base/mouseButton.ts'
import { joinWithDots } from '#base/text.ts'
import type { MatchAction, SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { CheckIcon, ChevronDownIcon, CloseIcon, UndoIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { useReconcileTexts } from '../texts.ts'
import { MatchDetail, MatchSides } from './MatchSides.tsx'
import { describeMatch, matchExplanation, matchStateLabel, matchTypeLabel } from './matchLabels.ts'
import { needsReview } from './matchRules.ts'
import type { Direction } from './useMatchListFocus.ts'

const DIRECTION_KEYS: Record<string, Direction> = { ArrowDown: 'next', ArrowUp: 'prev', Home: 'first', End: 'last' }
/**
 * Looked up in lower case, so that Shift or Caps Lock makes no difference: `R` rejects just like
 * `r`.
 */
const ACTION_KEYS: Record<string, MatchAction> = { c: 'confirmar', r: 'rechazar', u: 'deshacer' }

const BUTTONS = {
  confirmar: { Icon: CheckIcon, label: 'rec.confirm', name: 'rec.confirm_one' },
  rechazar: { Icon: CloseIcon, label: 'rec.not_match', name: 'rec.reject_one' },
  deshacer: { Icon: UndoIcon, label: 'rec.undo', name: 'rec.undo_one' },
} as const

/**
 * A result without `pill` makes the card show its state as plain muted text. That is the case for
 * an `auto` match that needs no review.
 */
function matchStateStyle(match: SettlementMatch) {
  if (match.estado === 'confirmado') return { edge: 'border-l-ok', pill: 'ok' } as const
  if (match.estado === 'rechazado') return { edge: 'border-l-line bg-soft/60 text-muted', pill: 'neutral' } as const
  return needsReview(match) ? ({ edge: 'border-l-warn', pill: 'warn' } as const) : { edge: 'border-l-accent' }
}

/**
 * `closest` starts at the target itself and goes up, so a click on the icon in a button counts as
 * well.
 */
const isInsideControl = ({ target }: KeyboardEvent | MouseEvent) =>
  Boolean((target as Element).closest('button, a, input, select, textarea, [role=listbox], [contenteditable]'))

type Props = {
  match: SettlementMatch
  active: boolean
  open: boolean
  /**
   * Sets `aria-busy` on the card and `aria-disabled` on the decision buttons. Unlike `disabled`,
   * this lets a focused button keep its focus.
   */
  busy: boolean
  register: (id: string, card: HTMLElement | null) => void
  onFocusCard: (id: string) => void
  onToggle: (id: string) => void
  onAct: (match: SettlementMatch, action: MatchAction) => void
  onMove: (id: string, direction: Direction) => void
}

export const SettlementMatchCard = memo(function SettlementMatchCard(props: Props) {
  const { match, active, open, busy, register, onToggle, onAct } = props
  const t = useReconcileTexts()
  const card = useRef<HTMLFieldSetElement>(null)
  const detailId = useId()
  const { id } = match
  const { edge, pill } = matchStateStyle(match)
  const [date, type, amount, state] = [
    formatDate(match.fecha),
    matchTypeLabel(match, t),
    formatMoney(match.importe),
    matchStateLabel(match, t),
  ]
  // A decided match can only be undone. Keys are checked against this list too, so `u` does
  // nothing on an `auto` match.
  const actions: MatchAction[] = match.estado === 'auto' ? ['confirmar', 'rechazar'] : ['deshacer']
  const tabIndex = active ? 0 : -1

  // A layout effect, because child layout effects run before those of the parent:
  // `useMatchListFocus` looks up cards in its own layout effect and must find new ones there. The
  // cleanup drops the id of a card that has gone.
  useLayoutEffect(() => {
    register(id, card.current)
    return () => register(id, null)
  }, [id, register])

  // If the card was opened by keyboard, scroll to it. Otherwise its details could be hidden behind the docked
  // assistant.
  useLayoutEffect(() => {
    if (open && card.current?.matches(':focus-visible')) card.current.scrollIntoView({ block: 'nearest' })
  }, [open])

  // Returns the function to run, or a falsy value if the key is left to the browser. The order
  // matters: arrows, Home, End and Escape come before the `isInsideControl` check, so they also
  // work from a button in the card. Enter, Space and letters come after it, so Enter on a button
  // just presses that button.
  function actionForKey(event: KeyboardEvent) {
    const { key } = event
    const [direction, action] = [DIRECTION_KEYS[key], ACTION_KEYS[key.toLowerCase()]]
    if (direction) return () => props.onMove(id, direction)
    if (key === 'Escape') return open && (() => onToggle(id))
    if (isInsideControl(event)) return
    // For a held key this still returns a function, though one that does nothing, so that
    // `onKeyDown` prevents the default and Space does not scroll the page.
    if (key === 'Enter' || key === ' ') return () => event.repeat || onToggle(id)
    // Ignore the repeated events of a held key. If the decided match disappears from the list, focus moves to the next
    // one, which the key would confirm or reject too.
    return action && actions.includes(action) && !event.repeat && (() => onAct(match, action))
  }

  function onKeyDown(event: KeyboardEvent) {
    // Combinations such as Ctrl+C stay with the browser. Shift is not checked, since capital
    // letters count as well.
    const effect = !(event.ctrlKey || event.metaKey || event.altKey) && actionForKey(event)
    if (!effect) return
    event.preventDefault()
    effect()
  }

  // Clicks on the buttons bubble up to the fieldset. Without the `isInsideControl` check there,
  // the detail button would toggle the card twice and leave it as it was.
  return (
    <fieldset
      ref={card}
      tabIndex={tabIndex}
      aria-label={joinWithDots(date, type, amount, state)}
      aria-busy={busy}
      data-match-id={id}
      data-active={active ? '' : undefined}
      onFocus={() => props.onFocusCard(id)}
      onKeyDown={onKeyDown}
      onClick={(event) => isInsideControl(event) || isEndOfTextSelection(event) || onToggle(id)}
      className={classNames(
        'grid min-w-0 scroll-mt-26 scroll-mb-18 grid-cols-1 gap-2 border-l-4 py-3 pr-4.5 pl-3.5 -outline-offset-2 data-active:inset-ring-accent/40 pointer-fine:data-active:inset-ring',
        edge,
      )}
    >
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <span className="figures font-semibold">{date}</span>
        <Pill>{type}</Pill>
        {pill ? <Pill tone={pill}>{state}</Pill> : <span className="text-caption text-muted">{state}</span>}
        <span className="figures ml-auto text-heading">{amount}</span>
      </div>
      <MatchSides match={match} />
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <p className="text-compact text-muted @max-4xl:w-full">{matchExplanation(match, t)}</p>
        <ActionButton
          variant="ghost"
          size="sm"
          tabIndex={tabIndex}
          aria-expanded={open}
          aria-controls={detailId}
          onClick={() => onToggle(id)}
          className="text-accent @max-4xl:-ml-2.5 print:hidden"
        >
          {t(open ? 'rec.hide_detail' : 'rec.show_detail')}
          <ChevronDownIcon className={classNames('transition-transform', open && 'rotate-180')} />
        </ActionButton>
        <div className="ml-auto flex gap-1.5 print:hidden">
          {actions.map((action) => {
            const { Icon, label, name } = BUTTONS[action]
            return (
              <ActionButton
                key={action}
                variant={action !== 'confirmar' ? 'ghost' : needsReview(match) ? 'secondary' : 'outline'}
                tabIndex={tabIndex}
                aria-label={`${t(name)}: ${describeMatch(match)}`}
                aria-disabled={busy}
                onClick={() => onAct(match, action)}
                className="transition in-data-deciding:cursor-not-allowed in-data-deciding:opacity-50 in-data-deciding:delay-200"
              >
                <Icon />
                {t(label)}
              </ActionButton>
            )
          })}
        </div>
      </div>
      {open && <MatchDetail id={detailId} match={match} />}
    </fieldset>
  )
})
