/*
 * Draws one deal as a card on the board, with a large button that opens it and, for editors, a
 * second one that moves it to the next stage. The card changes nothing itself: both buttons hand
 * the deal to callbacks from the column.
 */
import { memo } from 'react'
import type { CrmDeal, CrmStage } from '#core/api/crm.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ArrowRightIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { stageOf } from '#workspaces/shared/crm.ts'
import { pluralize } from '#workspaces/shared/pluralize.ts'
import { formatAmount } from '../pipelineRules.ts'
import { quickActionButtonProps } from '../useQuickActions.ts'

/**
 * `busy` concerns this deal alone. The column derives it from its list of busy ids, so a change to
 * another deal leaves this value as it was and the memoized card can skip the render.
 */
type Props = {
  deal: CrmDeal
  canEdit: boolean
  busy: boolean
  onOpen: (deal: CrmDeal) => void
  onMove: (deal: CrmDeal, stage: CrmStage) => void
}

/**
 * The negative offset draws the focus outline inside the button, which fills the full width of the
 * card.
 */
const BUTTON_CLASSES = 'w-full px-3 -outline-offset-2 transition-colors hover:bg-soft'

/**
 * The opening button must stay the first child of the list item, because the column looks for that
 * element when it focuses a moved card. While the deal is busy, a click on it is ignored, but the
 * button is not disabled.
 */
export const DealCard = memo(function DealCard({ deal, canEdit, busy, onOpen, onMove }: Props) {
  // A stage without a `next` gets no move button. The opening button is then the only child, and
  // its `only:` class rounds all four corners.
  const { tone, next } = stageOf(deal.stage)
  return (
    <li className="rounded-control border bg-surface">
      <button
        type="button"
        onClick={() => busy || onOpen(deal)}
        className={`${BUTTON_CLASSES} grid grid-cols-1 gap-1.5 rounded-t-control py-2.5 text-left only:rounded-control`}
      >
        <span>
          <span title={deal.title} className="wrap-anywhere line-clamp-2 font-semibold">
            {deal.title}
          </span>
          {deal.customerName && <span className="block truncate text-muted text-note">{deal.customerName}</span>}
        </span>
        <span className="flex flex-wrap items-center justify-between gap-x-2">
          <span className="figures font-bold">{formatAmount(deal.amountCents, deal.currency)}</span>
          <Pill tone={tone}>{`${formatNumber(deal.probability)}%`}</Pill>
        </span>
        <span className="flex flex-wrap gap-x-2.5 text-caption text-muted empty:hidden">
          {deal.expectedClose && <span>Cierre: {formatDate(deal.expectedClose)}</span>}
          {deal.owner && <span className="truncate">{deal.owner}</span>}
          {deal.pendingTasks > 0 && (
            <span className="font-semibold text-warn">{pluralize(deal.pendingTasks, 'tarea', 'tareas')}</span>
          )}
        </span>
      </button>
      {canEdit && next && (
        <button
          type="button"
          {...quickActionButtonProps(busy, () => onMove(deal, next))}
          className={`${BUTTON_CLASSES} flex h-8 pointer-coarse:h-11 items-center justify-between rounded-b-control border-t text-caption text-muted hover:text-accent aria-disabled:opacity-50 print:hidden`}
        >
          Pasar a {stageOf(next).label}
          <ArrowRightIcon className="size-3.5" />
        </button>
      )}
    </li>
  )
})
