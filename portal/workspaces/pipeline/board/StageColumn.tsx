import { useDeferredValue, useLayoutEffect, useRef } from 'react'
import { focusElementAfterMove } from '#base/bringIntoView.ts'
import type { CrmDeal, CrmStage, CrmStageSummary } from '#core/api/crm.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { TooltipHint } from '#core/ui/TooltipHint.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { StoredOrNewDeal } from '../deal/dealDraft.ts'
import { formatAmount } from '../pipelineRules.ts'
import { useIncrementalList } from '../useIncrementalList.ts'
import { DealCard } from './DealCard.tsx'

/** The deal that the user has just moved, and its new stage. */
export type MovedDeal = { id: string; stage: CrmStage }

export type BoardActions = {
  canEdit: boolean
  busy: readonly string[]
  movedDeal: MovedDeal | undefined
  onOpen: (deal: StoredOrNewDeal) => void
  onMove: (deal: CrmDeal, stage: CrmStage) => void
}

type Props = BoardActions & {
  stage: CrmStageSummary
  deals: readonly CrmDeal[]
  currency: string
}

/**
 * Returns the cards to render. A card that moves to another column is remounted and loses focus, so this hook focuses
 * it again, unless the user has moved the focus elsewhere.
 */
function useVisibleCards(deals: readonly CrmDeal[], movedDeal: MovedDeal | undefined) {
  const cards = useDeferredValue(deals)
  const index = movedDeal ? cards.findIndex(({ id, stage }) => id === movedDeal.id && stage === movedDeal.stage) : -1
  const { list, renderedItems } = useIncrementalList(cards, index + 1)
  const focusedDeal = useRef(movedDeal)
  // Use a layout effect, because it runs before the closed drawer returns the focus after a save. The drawer would not
  // find the card at its old place, and would focus the whole page.
  useLayoutEffect(() => {
    if (index < 0 || focusedDeal.current === movedDeal) return
    focusedDeal.current = movedDeal
    if (document.activeElement === document.body)
      focusElementAfterMove(list.current?.querySelectorAll<HTMLElement>('li > :first-child')[index])
  }, [movedDeal, index, list])
  return { list, cards: renderedItems }
}

export function StageColumn({ stage, deals, currency, busy, movedDeal, ...card }: Props) {
  const { list, cards } = useVisibleCards(deals, movedDeal)
  const addLabel = `Agregar en ${stage.label}`
  return (
    <section
      aria-label={stage.label}
      className="flex max-h-[max(24rem,100dvh-17rem)] min-w-60 flex-1 basis-0 flex-col rounded-card bg-ink/4 print:max-h-none"
    >
      <div className="flex items-start gap-2 py-2.5 pr-2 pl-3.5">
        <div className="min-w-0 flex-1">
          <div className="flex items-center gap-2">
            <h2 className="truncate font-semibold text-card">{stage.label}</h2>
            <Pill className="figures bg-surface">{formatNumber(deals.length)}</Pill>
          </div>
          <p className="figures text-compact">{formatAmount(stage.totalCents, currency)}</p>
        </div>
        {card.canEdit && stage.open && (
          <TooltipHint label={addLabel} side="top">
            <IconButton label={addLabel} onClick={() => card.onOpen({ stage: stage.id })} className="print:hidden">
              <PlusIcon />
            </IconButton>
          </TooltipHint>
        )}
      </div>
      {cards.length ? (
        <ul ref={list} className="relative space-y-2 overflow-y-auto px-2 pb-2 [scrollbar-width:thin]">
          {cards.map((deal) => (
            <DealCard key={deal.id} {...card} deal={deal} busy={busy.includes(deal.id)} />
          ))}
        </ul>
      ) : (
        <p className="px-3 py-8 text-center text-compact text-muted">Sin oportunidades</p>
      )}
    </section>
  )
}
