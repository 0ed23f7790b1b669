import { useQueryClient } from '@tanstack/react-query'
import { Activity, type ReactNode, useState } from 'react'
import { focusSectionOnUnmount } from '#base/lostFocus.ts'
import { errorMessage, isPermissionDenied } from '#core/api/errors.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import { FailedLine } from '../actions/FailedLine.tsx'
import { ClosesOnCompanyChange } from '../fields/useLeaveCheck.ts'
import { TableSkeleton } from './TableSkeleton.tsx'
import { TopProgressBar } from './TopProgressBar.tsx'

const STATE_CLASS =
  'wrap-anywhere grid min-h-33 content-center justify-items-center gap-3 p-4 text-center text-compact text-muted'

/** The style of a card. Use it as the `className` of an error or empty state that is shown directly on the page. */
export const STANDALONE_CARD = 'rounded-card bg-surface shadow-card'

/** Like `STANDALONE_CARD`, but for a state inside a widget. It has an effect only if the widget has no frame. */
export const STANDALONE_CARD_IF_FLAT = 'in-data-flat:rounded-card in-data-flat:bg-surface in-data-flat:shadow-card'

type FailedProps = {
  error?: unknown
  /** Replaces the text of `error`. */
  message?: ReactNode
  onRetry?: () => void
  retryLabel?: string
  className?: string
  /** More buttons beside the retry button. */
  children?: ReactNode
}

export function FailedState({ error, message, onRetry, retryLabel, className, children }: FailedProps) {
  const t = useTexts(commonTexts, kitTexts)
  return (
    <div ref={focusSectionOnUnmount} role="alert" className={classNames(STATE_CLASS, className)}>
      <p className="max-w-prose">{message ?? errorMessage(error, t('kit.load_failed'))}</p>
      <div className="flex flex-wrap justify-center gap-2 empty:hidden">
        {onRetry && (
          <ActionButton type="button" onClick={() => onRetry()}>
            <ArrowPathIcon />
            {retryLabel ?? t('c.volver_intentar')}
          </ActionButton>
        )}
        {children}
      </div>
    </div>
  )
}

/** One muted sentence and, if given, a button for the next step. */
export function EmptyState(props: { children: ReactNode; action?: ReactNode; className?: string }) {
  return (
    <div role="status" className={classNames(STATE_CLASS, props.className)}>
      <div className="max-w-prose">{props.children}</div>
      {props.action}
    </div>
  )
}

/** Keeps the previous data visible, faded under a progress bar, while the new data is loading. */
export function Refreshing(props: { active: boolean; children: ReactNode; className?: string }) {
  return (
    <div aria-busy={props.active} className="relative">
      <TopProgressBar active={props.active} className="absolute inset-x-0 top-0 z-10" />
      <div className={classNames('transition-opacity', props.active && 'opacity-65', props.className)}>
        {props.children}
      </div>
    </div>
  )
}

/**
 * Returns the function for a retry button. One outage makes many cards fail, so the function also refetches the other
 * queries of the page that have never loaded.
 */
export function useRetryFailedQueries(refetch: () => unknown) {
  const cache = useQueryClient()
  return () => {
    void refetch()
    void cache.refetchQueries({
      type: 'active',
      predicate: ({ state }) => state.status === 'error' && state.data === undefined && state.fetchStatus === 'idle',
    })
  }
}

type Props<Data> = {
  /** A query, or the result of `usePagedList`. If there are `rows`, they tell whether the list is empty. */
  query: {
    data: Data | undefined
    rows?: readonly unknown[]
    error: unknown
    isFetching: boolean
    refetch: () => unknown
  }
  /** The placeholder while loading; a table by default. */
  loading?: ReactNode
  /** The screen's own error message. If the user lacks a permission, the server's message is shown instead. */
  failed?: ReactNode
  retryLabel?: string
  /** Shown for an empty list, or whenever `isEmpty` returns true. */
  empty?: ReactNode
  emptyAction?: ReactNode
  isEmpty?: (data: Data) => boolean
  /**
   * If a refetch fails, keeps the data visible below an error message. If there is no data yet, keeps the error visible
   * during the next request, unless the user has clicked on the retry button.
   */
  keepsData?: boolean
  /** For the container of the error and of the empty state. */
  className?: string
  children: (data: Data) => ReactNode
}

const isEmptyList = (data: unknown) => Array.isArray(data) && data.length === 0

/**
 * Shows a loading placeholder, an error, an empty state or the data. If a refetch fails, the error hides the data
 * unless `keepsData` is set. Hidden data stays mounted, so that typed text is not lost.
 */
export function ScreenState<Data>({ query, empty, isEmpty, className, ...props }: Props<Data>) {
  const { data } = query
  const showsStaleData = props.keepsData && data !== undefined && Boolean(query.error)
  // Keep the error of the first request here, because the cache forgets it as soon as the next request starts.
  const [lastFailure, setLastFailure] = useState<{ error: unknown; retried?: true }>({ error: null })
  const latestError = query.error ?? (props.keepsData && data === undefined ? lastFailure.error : null)
  if (latestError !== lastFailure.error) setLastFailure({ error: latestError })
  const error = showsStaleData || (lastFailure.retried && !query.error) ? null : latestError
  const failed = Boolean(error) && !(query.error && query.isFetching)
  const isDataUnknown = Boolean(error) || data === undefined
  const isEmptyResult =
    data !== undefined && Boolean(empty) && (isEmpty ? isEmpty(data) : isEmptyList(query.rows ?? data))
  const retryFailedQueries = useRetryFailedQueries(query.refetch)
  function retry() {
    retryFailedQueries()
    setLastFailure({ error: latestError, retried: true })
  }

  return (
    <>
      {showsStaleData && <FailedLine error={query.error} onRetry={retry} className="m-3" />}
      {failed && (
        <FailedState
          error={error}
          message={isPermissionDenied(error) ? undefined : props.failed}
          onRetry={retry}
          retryLabel={props.retryLabel}
          className={className}
        />
      )}
      {isDataUnknown && !failed && (props.loading === undefined ? <TableSkeleton /> : props.loading)}
      {isEmptyResult && !isDataUnknown && (
        <EmptyState action={props.emptyAction} className={className}>
          {empty}
        </EmptyState>
      )}
      {data !== undefined && !isEmptyResult && (
        <ClosesOnCompanyChange value>
          <Activity mode={error ? 'hidden' : 'visible'}>{props.children(data)}</Activity>
        </ClosesOnCompanyChange>
      )}
    </>
  )
}
