/*
 * Shows the settings pane in which a user looks through data sources and services and opens one to
 * set it up. Three queries supply the data for the source cards, and one filter state narrows both
 * those cards and the service cards. The filter bar holds no state of its own: it hands back a
 * complete filter object, and the next render filters again. Loading and failure are judged over
 * the three queries together, while cards are built from whatever data has already arrived.
 */
import { useQuery } from '@tanstack/react-query'
import { type MouseEvent, useEffect, useRef, useState } from 'react'
import { Link, useNavigate } from 'react-router'
import { useCan } from '#core/access.ts'
import { connectionFocus, focusConnection } from '#core/connectors/connectionFocus.ts'
import { platformsQuery } from '#core/platforms/platformsQuery.ts'
import { useCurrentUser } from '#core/session.ts'
import { ActionButton, buttonVariants } from '#core/ui/Button.tsx'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { closeFormsAfterConfirmation } from '#kit/fields/useLeaveCheck.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { closeSettings, type SettingsNotice, setSettingsTab, useSettingsNav } from '#kit/navStore.ts'
import { NotificationsIcon, ReceiptIcon } from '#locale/brivokUiIcons.ts'
import { sourceTexts } from '#locale/texts/sources.ts'
import { useTexts } from '#locale/translate.ts'
import { McpServersPanel } from '../services/McpServersPanel.tsx'
import { SftpConnectionForm } from '../services/SftpConnectionForm.tsx'
import { connectionRequestsQuery, waitingConnectionsQuery } from './queries.ts'
import { SourceFilterBar } from './SourceFilterBar.tsx'
import { SourceGrid } from './SourceGrid.tsx'
import { createSourceCards, matchesFilters, NO_FILTERS } from './sourceCards.ts'
import { useServiceCards } from './useServiceCards.tsx'

/** The notices to which the pane has scrolled. It must not scroll again when the user returns from a detail page. */
const noticesScrolledTo = new WeakSet<SettingsNotice>()

/**
 * Used both as the link's address and in the click handler, so the two cannot drift apart.
 */
const INVOICING_SETTINGS_PATH = '/facturacion?tab=settings'

/**
 * Only the invoicing link depends on a permission. Both ways out go through
 * closeFormsAfterConfirmation and leave the tab in its callback.
 */
function RelatedSettingsLinks() {
  const t = useTexts(sourceTexts)
  const can = useCan()
  const navigate = useNavigate()

  function openInvoicing(click: MouseEvent) {
    // Stops the Link from navigating by itself, because the route may change only in the callback
    // below.
    click.preventDefault()
    void closeFormsAfterConfirmation('settings', () => {
      closeSettings()
      void navigate(INVOICING_SETTINGS_PATH)
    })
  }

  return (
    <div className="flex flex-wrap gap-2">
      {can('ver_facturacion') && (
        <Link to={INVOICING_SETTINGS_PATH} onClick={openInvoicing} className={buttonVariants()}>
          <ReceiptIcon />
          {t('source.invoicing')}
        </Link>
      )}
      <ActionButton
        type="button"
        onClick={() => closeFormsAfterConfirmation('settings', () => setSettingsTab('avisos'))}
      >
        <NotificationsIcon />
        {t('source.channels')}
      </ActionButton>
    </div>
  )
}

export function ConnectionsTab() {
  const t = useTexts(sourceTexts)
  const can = useCan()
  // While there is no current user this is false, so the MCP panel stays hidden.
  const isAdmin = useCurrentUser()?.role === 'admin'
  // The initializer runs once, so the focus text becomes the starting search and later renders do
  // not overwrite what the user types.
  const [filters, setFilters] = useState(() => ({ ...NO_FILTERS, search: connectionFocus() }))
  // Runs after the first render, when the initializer above has already read the focus. Resetting
  // it earlier would lose the starting search.
  useEffect(() => focusConnection(''), [])

  // `as const` makes this a tuple, so each query keeps its own data type when taken apart, while
  // the checks and the retry can still loop over all three.
  const lists = [
    useQuery(platformsQuery),
    useQuery(waitingConnectionsQuery),
    useQuery(connectionRequestsQuery),
  ] as const
  const [platforms, waiting, requests] = lists
  // Pending means that a query has no data yet, so a background refetch does not bring the loading
  // state back. If one query fails and two succeed, loading is false and failed is true: the error
  // line appears above the cards built from the other two.
  const loading = lists.some((list) => list.isPending)
  const failed = lists.some((list) => list.isError)
  const cards = createSourceCards({ platforms: platforms.data, waiting: waiting.data, requests: requests.data }, t)
  const shown = cards.filter((card) => matchesFilters(card, filters))
  const services = useServiceCards().filter((service) => matchesFilters(service, filters))
  // Counted before filtering. With 12 cards, 5 of them with access, and a filter that leaves 2,
  // the counter still says 5. After a failure it is blank, because a count from partial data could
  // be wrong.
  const saved = cards.filter(({ access }) => access).length
  const savedCountText = failed ? '' : t('source.count', { n: saved })
  const isFiltered = filters.status !== 'all' || filters.kind !== 'all' || filters.search.trim() !== ''

  // After an authorization, scroll to its result, which is in the service's card far below the sources.
  const pane = useRef<HTMLDivElement>(null)
  const { notice } = useSettingsNav()
  // Waits for the queries, since cards that arrive later would push the result out of view. An
  // early return while loading leaves the notice unmarked, so the effect can still handle it when
  // loading ends.
  useEffect(() => {
    if (loading || !notice || noticesScrolledTo.has(notice)) return
    // Notices are compared by object identity and marked even if no matching element is found, so
    // each object gets one attempt.
    noticesScrolledTo.add(notice)
    pane.current?.querySelector('[data-return-notice]')?.scrollIntoView({ block: 'center' })
  }, [loading, notice])

  // The empty state needs finished, successful queries and no match among sources or services.
  // Otherwise a failed request would look like a filter without results. Each service has its own
  // error boundary, so one that fails to render leaves the others in place.
  return (
    <div ref={pane} className="@container flex flex-col gap-4">
      <SourceFilterBar
        filters={filters}
        onChange={setFilters}
        counter={loading ? t('source.checking') : savedCountText}
      />
      {failed && <FailedLine lead={t('source.failed')} onRetry={() => lists.map((list) => list.refetch())} />}
      <SourceGrid cards={shown} loading={loading} />
      {can('conexiones') && <SftpConnectionForm collapsed={isFiltered} />}
      {!loading && !failed && !shown.length && !services.length && (
        <EmptyState
          action={
            <ActionButton type="button" onClick={() => setFilters(NO_FILTERS)}>
              {t('source.clear')}
            </ActionButton>
          }
        >
          <p className="font-semibold text-card text-ink">{t('source.none')}</p>
          {t('source.none_hint')}
        </EmptyState>
      )}
      <div className="grid @3xl:grid-cols-2 grid-cols-1 gap-4 empty:hidden">
        {services.map(({ kind, card }) => (
          <ErrorBoundary key={kind}>{card}</ErrorBoundary>
        ))}
      </div>
      {isAdmin && <McpServersPanel />}
      <RelatedSettingsLinks />
      <p className="text-muted text-note">{t('source.other')}</p>
    </div>
  )
}
