import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { apiClient } from '#core/api/apiClient.ts'
import type { Announcement } from '#core/api/organizations.ts'
import { runUserAction } from '#core/api/write.ts'
import { desktopBridge } from '#core/desktopBridge.ts'
import { publicOrigin, safePortalPath } from '#core/safeUrls.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { useCanOpenAutomatically } from './useCanOpenAutomatically.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'announcements'> {}
}

const AnnouncementDialog = lazyComponent(() => import('./AnnouncementDialog.tsx'), 'AnnouncementDialog')

const POLL_MS = 300_000
/** A page of the web site, not of the portal. */
const CONNECTIONS_PAGE = '/conexiones/'

/** Shows the announcements of our staff, one at a time. Each closes at once, even if marking it as read fails. */
export function AnnouncementsHost({ userKey }: { userKey: string }) {
  const cache = useQueryClient()
  const navigate = useNavigate()
  const queryKey = ['announcements', userKey] as const
  const { data, dataUpdatedAt } = useQuery({
    queryKey,
    queryFn: () => apiClient.announcements(),
    refetchInterval: POLL_MS,
  })
  const [closed, setClosed] = useState<string[]>([])
  const [notMarked, setNotMarked] = useState<string[]>([])
  const shown = data?.announcements.find(({ id }) => !closed.includes(id))
  const mayOpen = useCanOpenAutomatically(AnnouncementDialog, shown?.id, dataUpdatedAt)
  const target = shown?.href === CONNECTIONS_PAGE ? CONNECTIONS_PAGE : safePortalPath(shown?.href)

  async function markRead(id: string) {
    try {
      await runUserAction(() => apiClient.readAnnouncement(id))
      void cache.invalidateQueries({ queryKey })
    } catch {
      setNotMarked((ids) => [...ids, id])
    }
  }

  async function close({ id }: Announcement, to?: string) {
    setClosed([...closed, id])
    const marked = markRead(id)
    if (!to) return
    if (to !== CONNECTIONS_PAGE) return navigate(to)
    if (desktopBridge()) return void open(publicOrigin() + to, '_blank', 'noopener')
    // Leaving the page earlier would cancel the request.
    await marked
    location.assign(to)
  }

  function retryMarkRead() {
    setNotMarked([])
    for (const id of notMarked) void markRead(id)
  }

  if (shown && mayOpen) {
    const announcement = target ? shown : { ...shown, label: undefined }
    return (
      <AnnouncementDialog
        key={shown.id}
        announcement={announcement}
        onClose={(withAction) => close(shown, withAction ? target : undefined)}
      />
    )
  }
  if (!notMarked.length) return null
  return (
    <ActionLine
      error={
        <>
          No pudimos guardar que lo viste.
          <InlineAction onClick={retryMarkRead}>Probá de nuevo.</InlineAction>
        </>
      }
      dismiss={() => setNotMarked([])}
      className="fixed right-4 bottom-4 z-menu max-w-[calc(100vw-32px)] shadow-float"
    />
  )
}
