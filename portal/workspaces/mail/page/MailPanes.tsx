import { useEffect, useEffectEvent, useRef } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { ListPane } from '../list/ListPane.tsx'
import { DetailPane } from './DetailPane.tsx'
import type { MailPage } from './useMailPage.ts'

/** The list next to the open mail. A narrow page shows only one of them. */
export function MailPanes({ page }: { page: MailPage }) {
  const { wide, selectedId } = page
  const { composition } = page.composer
  const open = composition?.key ?? selectedId ?? (page.url.isNew ? 'new' : undefined)
  const panes = useRef<HTMLDivElement>(null)
  const detail = useRef<HTMLElement>(null)
  const previousOpen = useRef(open)

  /** Scrolls to the opened mail, and moves the focus there if the focused element was removed or hidden. */
  const revealOpenMail = useEffectEvent(() => {
    const box = panes.current
    const focused = document.activeElement
    // Do not take the focus from the search box or from a tab.
    if (!box || !focused || (focused !== document.body && !box.contains(focused))) return
    if (composition || !wide || box.getBoundingClientRect().top < 0) box.scrollIntoView({ block: 'start' })
    if (composition || (wide && focused !== document.body)) return
    const target = open ? detail.current : box.querySelector<HTMLElement>('li > [tabindex="0"]')
    target?.focus({ preventScroll: true })
  })
  useEffect(() => {
    const openedAutomatically = wide && previousOpen.current === undefined
    if (previousOpen.current !== open && !openedAutomatically) revealOpenMail()
    previousOpen.current = open
  }, [open, wide])

  return (
    <div
      ref={panes}
      className={classNames(
        'relative scroll-mt-16',
        wide && 'grid grid-cols-[clamp(330px,33%,430px)_minmax(0,1fr)] print:block',
      )}
    >
      {/* A hidden list keeps its size, so that it also keeps its scroll position. */}
      <div
        className={classNames('print:hidden', wide ? 'border-r' : open && 'invisible absolute inset-0 overflow-clip')}
      >
        <ErrorBoundary>
          <ListPane page={page} />
        </ErrorBoundary>
      </div>
      {(wide || open) && <DetailPane ref={detail} page={page} />}
    </div>
  )
}
