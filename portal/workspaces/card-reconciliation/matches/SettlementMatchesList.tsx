import { useQuery } from '@tanstack/react-query'
import { type ReactNode, useCallback, useMemo, useState } from 'react'
import type { MatchAction, SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { errorMessage } from '#core/api/errors.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { EmptyState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { useAssistantOverlap } from '#kit/sections/AssistantSpacer.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { matchesQuery } from '../queries.ts'
import { useReconcileTexts } from '../texts.ts'
import { MatchControls } from './MatchControls.tsx'
import { SettlementMatchCard } from './SettlementMatchCard.tsx'
import { useFilteredMatches } from './useFilteredMatches.ts'
import { useMatchDecisions } from './useMatchDecisions.ts'
import { useMatchListFocus } from './useMatchListFocus.ts'

/** The maximum number of matches that the server sends. */
const MAX_MATCHES = 300
const NO_ROWS: SettlementMatch[] = []

/**
 * Shows the error of a decision at the bottom of the window, above the docked assistant, so that it is visible from
 * every card.
 */
function DecisionErrorMessage({ children }: { children: ReactNode }) {
  return (
    <div style={{ bottom: useAssistantOverlap() }} className="sticky m-3">
      <ActionLine className="shadow-float" error={children} />
    </div>
  )
}

/**
 * Shows the matches. They are fetched here, not in the parent, so that the refetched matches and the end of a decision
 * are rendered together.
 */
export function SettlementMatchesList({ announce }: { announce: (text: string) => void }) {
  const t = useReconcileTexts()
  const matches = useQuery(matchesQuery)
  const rows = matches.data ?? NO_ROWS
  const list = useFilteredMatches(rows)
  const { shown, matchingCount } = list
  const { decide, busy, error, last } = useMatchDecisions(announce)
  const { activeId, activate, register, indexOfCard, moveFocus, filters } = useMatchListFocus(shown, last, busy)
  const [opened, setOpened] = useState<ReadonlySet<string>>(new Set())
  const toggle = useCallback((id: string) => setOpened((ids) => ids.symmetricDifference(new Set([id]))), [])
  const act = useCallback(
    (match: SettlementMatch, action: MatchAction) => void decide({ match, action, index: indexOfCard(match.id) }),
    [decide, indexOfCard],
  )

  // Memoize the cards, so that typing in the search box does not re-render them.
  const cards = useMemo(
    () =>
      shown.map((match) => (
        <li key={match.id} className="border-t [contain-intrinsic-block-size:auto_150px] [content-visibility:auto]">
          <ErrorBoundary resetKey={match}>
            <SettlementMatchCard
              match={match}
              active={match.id === activeId}
              open={opened.has(match.id)}
              // Mark only the active card as busy; CSS dims the buttons of all others. If fifty cards changed at once,
              // the screen reader Orca would skip the announcement of the decision.
              busy={busy && match.id === activeId}
              register={register}
              onFocusCard={activate}
              onToggle={toggle}
              onAct={act}
              onMove={moveFocus}
            />
          </ErrorBoundary>
        </li>
      )),
    [shown, activeId, opened, busy, register, activate, toggle, act, moveFocus],
  )

  return (
    <TitledCard title={t('rec.sec_matches')}>
      <ScreenState
        query={matches}
        loading={<TableSkeleton label={t('rec.loading_matches')} rows={5} cols={5} compact className="border-0" />}
        failed={errorMessage(matches.error, t('rec.error_matches'))}
        retryLabel={t('c.reintentar')}
      >
        {() => (
          <>
            <MatchControls rows={rows} list={list} filtersRef={filters} announce={announce} />
            {shown.length ? (
              <ul aria-label={t('rec.matches_list')} data-deciding={busy || undefined}>
                {cards}
              </ul>
            ) : (
              <EmptyState className="border-t">{t('rec.no_matches')}</EmptyState>
            )}
            <div className="flex flex-wrap items-center gap-x-3 gap-y-2 border-t px-4.5 py-3 text-muted text-note empty:hidden">
              {matchingCount > shown.length && (
                <>
                  <span>
                    {t('rec.showing')} {shown.length} {t('rec.progress_of')} {matchingCount}
                  </span>
                  <ActionButton onClick={list.showMore} className="print:hidden">
                    {t('rec.show_more')}
                  </ActionButton>
                </>
              )}
              {rows.length >= MAX_MATCHES && <span className="sm:ml-auto">{t('rec.cap_note')}</span>}
            </div>
          </>
        )}
      </ScreenState>
      {error && last && (
        <DecisionErrorMessage>
          {error}
          <InlineAction onClick={() => decide(last)}>{t('c.reintentar')}</InlineAction>
        </DecisionErrorMessage>
      )}
    </TitledCard>
  )
}
