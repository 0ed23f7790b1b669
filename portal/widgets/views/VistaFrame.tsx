import { useRef, useState } from 'react'
import { useExpiry } from '#base/useExpiry.ts'
import { asNumber, clamp } from '#base/values.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { WidgetSkeleton } from '#kit/loading/WidgetSkeleton.tsx'
import { vistaUrl } from '../vistaSupport.ts'
import { PageFrame } from './PageFrame.tsx'
import { PageNotice } from './PageNotice.tsx'
import { useIsTypingPassword } from './useIsTypingPassword.ts'
import { useVisiblePageVersion } from './useVisiblePageVersion.ts'
import type { VistaNotice } from './vistaBridge.ts'

type Props = { id: string; title: string; alto?: number; filtros?: SectionFilters; rev?: string | number }

const NOTICE_MS = 2600
/**
 * The minimum time between two reloads that a page requests. Some pages request one each time they load, which would be
 * an endless loop.
 */
const REFRESH_COOLDOWN_MS = 2000
const MIN_HEIGHT_WHILE_LOADING = 420

/**
 * Shows a page that the assistant wrote. A new version loads in a second, hidden frame, which then replaces the first
 * one. This avoids flicker. It also keeps the versions out of the browser's history.
 */
export function VistaFrame({ id, title, alto, filtros, rev }: Props) {
  const [height, setHeight] = useState(() => clamp(asNumber(alto) ?? 380, 160, 3200))
  const [reloads, setReloads] = useState(0)
  const wantedUrl = vistaUrl(id, filtros, rev, reloads)
  const { shown, error, callbacksFor } = useVisiblePageVersion(wantedUrl)
  const [notice, notify] = useState<VistaNotice>()
  useExpiry(notice, NOTICE_MS, notify)
  const reload = () => setReloads((count) => count + 1)
  const refreshedAt = useRef(-Infinity)
  const createHost = (address: string) => ({
    id,
    notify,
    resize: (next: number) => setHeight((now) => (Math.abs(next - now) > 2 ? next : now)),
    reload() {
      const now = performance.now()
      if (address !== shown || now - refreshedAt.current < REFRESH_COOLDOWN_MS) return
      refreshedAt.current = now
      reload()
    },
  })
  const isLoading = shown !== wantedUrl
  const addresses = useIsTypingPassword() ? [] : [...new Set([shown ?? wantedUrl, wantedUrl])]
  if (error) return <FailedState error={error} onRetry={reload} className="rounded-card border bg-surface" />

  return (
    <div
      aria-busy={isLoading}
      style={{ height: shown ? height : Math.max(height, MIN_HEIGHT_WHILE_LOADING) }}
      className="relative overflow-clip rounded-card"
    >
      <div
        className={classNames(
          'size-full transition-opacity duration-260',
          isLoading && (shown ? 'opacity-72' : 'opacity-0'),
        )}
      >
        {addresses.map((address) => (
          <PageFrame
            key={address}
            src={address}
            title={title}
            host={createHost(address)}
            inert={address !== shown}
            {...callbacksFor(address)}
            className={classNames('absolute inset-0 size-full', address !== shown && 'opacity-0')}
          />
        ))}
      </div>
      {!shown && (
        <div className="absolute inset-0 p-4">
          <WidgetSkeleton tipo="vista" />
        </div>
      )}
      <TopProgressBar active={isLoading} className="absolute inset-x-3.5 top-0 w-auto" />
      <PageNotice notice={notice} />
    </div>
  )
}
