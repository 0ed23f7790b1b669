import { useEffect, useEffectEvent, useRef } from 'react'
import { nearViewportOptions } from '#base/nearViewportOptions.ts'
import { clamp } from '#base/values.ts'
import { errorMessage } from '#core/api/errors.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { viewTexts } from '#locale/texts/views.ts'
import { useTexts } from '#locale/translate.ts'
import { InfinityLoader } from '../loading/InfinityLoader.tsx'

type Props = {
  loaded: number
  total: number
  hasMore: boolean
  onLoadMore: () => void
  noun?: string
  /** Shows only the number of rows. For lists that cannot load more rows, such as a preview. */
  countOnly?: boolean
  /**
   * Loads more rows only when the user clicks. Use this if the list scrolls in a box of its own. The footer is then
   * always visible, and would otherwise load every page.
   */
  loadsOnClick?: boolean
} & (
  | {
      loading: boolean
      /**
       * Why the last requested page could not be loaded. While there is an error, the footer offers only `onRetry`,
       * which requests the same page again.
       */
      error: unknown
      onRetry: () => void
    }
  // A list that is completely in memory neither loads nor fails.
  | { loading?: false; error?: never; onRetry?: never }
)

/** Requests the next page when the footer comes near the viewport, but only once for each length of the list. */
function useLoadMoreNearViewport(enabled: boolean, listState: string, onLoadMore: () => void) {
  const marker = useRef<HTMLDivElement>(null)
  const requestedFor = useRef<string>(undefined)
  const loadMore = useEffectEvent(onLoadMore)

  useEffect(() => {
    if (requestedFor.current !== listState) requestedFor.current = undefined
    if (!enabled || !marker.current) return
    const observer = new IntersectionObserver(
      (entries) => {
        if (requestedFor.current || !entries.at(-1)?.isIntersecting) return
        requestedFor.current = listState
        loadMore()
      },
      nearViewportOptions(marker.current, 280),
    )
    observer.observe(marker.current)
    return () => observer.disconnect()
  }, [enabled, listState])

  return marker
}

function LoadStatus({ loaded, hasMore, loading, onLoadMore, error, onRetry }: Props) {
  const t = useTexts(commonTexts, kitTexts, viewTexts)
  if (loading && loaded > 0) {
    return (
      <span role="status" className="flex items-center gap-2">
        <InfinityLoader className="text-accent" />
        {t('kit.loading_more')}
      </span>
    )
  }
  if (!error && !hasMore) return t('kit.all_loaded')
  return (
    <>
      {Boolean(error) && (
        <span role="alert" className="text-bad">
          {errorMessage(error, t('kit.load_failed'))}
        </span>
      )}
      <ActionButton type="button" size="sm" onClick={() => (error ? onRetry?.() : onLoadMore())}>
        {t(error ? 'c.volver_intentar' : 'kit.load_more')}
      </ActionButton>
    </>
  )
}

export function InfiniteScrollFooter(props: Props) {
  const { loaded, total, hasMore, loading, onLoadMore, noun, error, countOnly } = props
  const t = useTexts(viewTexts)
  const marker = useLoadMoreNearViewport(
    hasMore && !countOnly && !props.loadsOnClick && !loading && !error,
    `${loaded}/${total}`,
    onLoadMore,
  )
  // Without a total, show the footer only if it has an error to report.
  if (total <= 0 && !(error && loaded > 0)) return null

  const count = t('kit.showing', { n: formatNumber(loaded), total: formatNumber(total) })
  return (
    <div className="relative flex min-h-12 print:min-h-0 flex-wrap items-center gap-x-3.5 gap-y-1 border-t px-4.5 py-2 text-muted text-note">
      <div ref={marker} className="absolute inset-x-0 top-0 h-px" />
      {total > 0 && <span className="tabular-nums">{noun ? `${count} ${noun}` : count}</span>}
      {total > loaded && (
        <span aria-hidden="true" className="h-1 w-30 overflow-hidden rounded-full bg-ink/7 max-sm:hidden print:hidden">
          <span
            className="block h-full rounded-full bg-accent transition-[width] duration-300"
            style={{ width: `${clamp(Math.round((loaded / total) * 100), 4, 100)}%` }}
          />
        </span>
      )}
      <div className="ml-auto flex items-center gap-3 print:hidden">{!countOnly && <LoadStatus {...props} />}</div>
    </div>
  )
}
