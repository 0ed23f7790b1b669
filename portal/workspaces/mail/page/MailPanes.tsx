import { useEffect, useEffectEvent, useRef } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { ListPane } from '../list/ListPane.tsx'
import { DetailPane } from './DetailPane.tsx'
import type { MailPage } from './useMailPage.ts'

/** The list beside the open mail, or, on a narrow page, one of the two. */
export function MailPanes({ page }: { page: MailPage }) {
  const { wide, selectedId } = page
  const { composition } = page.composer
  const open = composition?.key ?? selectedId ?? (page.url.isNew ? 'new' : undefined)
  const panes = useRef<HTMLDivElement>(null)
  const detail = useRef<HTMLElement>(null)
  const previousOpen = useRef(open)

  /** What opens comes into sight, and the keyboard goes on from there when its place is gone. */
  const revealOpenMail = useEffectEvent(() => {
    const box = panes.current
    const focused = document.activeElement
    // Whoever is typing a search, or choosing a tab, stays there.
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
      {/* Out of sight the list keeps its box, and so the place to which it was scrolled. */}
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
