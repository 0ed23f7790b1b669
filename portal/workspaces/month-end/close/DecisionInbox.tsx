/*
 * Displays the decisions of the monthly close by state and lets the user decide on them or start a
 * new scan. The parent passes the query; the chosen view and the counts are derived from its data
 * on each render, so a decision moves to another view as soon as the list has its new state. Scans
 * and decisions report separately, in a bar that sticks above the rows.
 */
import { type UseQueryResult, useQueryClient } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import type { ClosingDecisionList, DecisionAction, DecisionState } from '#core/api/closeRecords.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { monthEndTexts } from '#locale/texts/monthEnd.ts'
import { useTexts } from '#locale/translate.ts'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { WriteResultAlert } from '../../shared/page/PageAlerts.tsx'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { useWrites } from '../../shared/page/useWrites.ts'
import { RefetchButton } from '../RefetchButton.tsx'
import { autopilotApi, decisionsQuery } from './autopilotApi.ts'
import { DecisionRow } from './DecisionRow.tsx'

/**
 * The order of the chips. Each value is also the end of a text key such as `close.pendiente`, so a
 * new view needs a text.
 */
const VIEWS = ['pendiente', 'pospuesta', 'resuelta'] as const
/**
 * Limits the rows but not the counts: with 15 pending decisions, the chip says 15 and the list has
 * 12. The next ones move up as decisions leave the view.
 */
const MAX_ROWS = 12
const KEYS = ['autopilot-decisions'] as const

const filterDecisionsByState = ({ decisiones }: ClosingDecisionList, state: DecisionState) =>
  decisiones.filter(({ estado }) => estado === state)

export function DecisionInbox({ decisions }: { decisions: UseQueryResult<ClosingDecisionList> }) {
  const t = useTexts(monthEndTexts)
  const cache = useQueryClient()
  const writes = useWrites(KEYS)
  const scanAction = useAction()
  // The list container has `tabIndex={-1}`, without which a script could not focus it. It remains
  // outside the Tab order.
  const rows = useRef<HTMLDivElement>(null)
  const [view, setView] = useState<DecisionState>('pendiente')
  // Undefined if there is no usable list. The chips then have no number, because «(0)» would claim
  // that there are no decisions.
  const loadedDecisions = dataUnlessFailed(decisions)
  const visibleDecisions = loadedDecisions ? filterDecisionsByState(loadedDecisions, view) : []

  // The scan returns a complete list, which goes straight into the cache under the key of the
  // query, so no second request is needed. If the scan fails, the `await` throws before the cache
  // is touched and the previous list stays.
  const scanNow = () =>
    scanAction.run(async () => cache.setQueryData(decisionsQuery.queryKey, await autopilotApi.scan()))

  async function decide(id: string, action: DecisionAction) {
    // The clicked button is about to disappear with its row. Focus the list, so that Tab leads to the first remaining
    // decision.
    rows.current?.focus({ preventScroll: true })
    // Awaited so that the summary is refetched after the decision has been handled. Refetching
    // earlier could bring back the old numbers. The id tells the rows which decision the write
    // belongs to.
    await writes.run(id, () => autopilotApi.action(id, action))
    // Refetch the summary above the inbox, which is part of the widget's data. Do not wait for it, so that the user can
    // make the next decision.
    void cache.invalidateQueries({ queryKey: ['widget'] })
  }

  // Emptiness is judged by the chosen view, not by the whole list, so a view can be empty while
  // others have decisions. The scan button also waits during an ordinary refetch, whose older
  // result could otherwise compete with that of the scan.
  return (
    <TitledCard
      title={t('close.inbox')}
      description={t('close.inbox_hint')}
      action={
        <div className="flex min-w-0 flex-wrap items-center gap-2 print:hidden">
          <FilterChips
            label={t('close.inbox')}
            value={view}
            onChange={setView}
            chips={VIEWS.map((value) => ({
              value,
              label: loadedDecisions
                ? `${t(`close.${value}`)} (${filterDecisionsByState(loadedDecisions, value).length})`
                : t(`close.${value}`),
            }))}
          />
          <RefetchButton
            title={t('close.scan_hint')}
            refetching={scanAction.busy || decisions.isFetching}
            onClick={scanNow}
          >
            {t('close.scan')}
          </RefetchButton>
        </div>
      }
    >
      <div className="sticky top-(--section-bar-height,0px) z-1 grid gap-2 bg-surface px-4.5 py-1 empty:hidden not-has-[>:not(.invisible)]:invisible">
        <ActionLine {...scanAction} />
        <WriteResultAlert writes={writes} />
      </div>
      <div ref={rows} tabIndex={-1} className="px-4.5 pb-1.5 outline-none">
        <ScreenState
          query={decisions}
          isEmpty={() => !visibleDecisions.length}
          empty={t(view === 'pendiente' ? 'close.none_pending' : 'close.none_in_view')}
        >
          {() => (
            <ul className="grid @lg:grid-cols-[minmax(0,1fr)_auto] @3xl:grid-cols-[minmax(0,1fr)_auto_auto] grid-cols-1 gap-x-5 divide-y">
              {visibleDecisions.slice(0, MAX_ROWS).map((one) => (
                <DecisionRow
                  key={one.id}
                  decision={one}
                  writes={writes}
                  onDecide={(action) => decide(one.id, action)}
                />
              ))}
            </ul>
          )}
        </ScreenState>
      </div>
    </TitledCard>
  )
}
