import { memo, useEffect, useId, useRef } from 'react'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import { TooltipHint } from '#core/ui/TooltipHint.tsx'
import { DefaultErrorFallback, ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { closeMobileNav, useMobileNav } from '#kit/navStore.ts'
import { ChatBubbleOvalLeftIcon } from '#locale/brivokUiIcons.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { ChatList } from './chats/ChatList.tsx'
import { LiveLogo } from './LiveLogo.tsx'
import { rowClasses } from './rowClasses.ts'
import { SectionsRail } from './sections/SectionsRail.tsx'
import { useChatsHidden } from './useChatsHidden.ts'

/**
 * The error message floats above the page. As a column beside the page, it would leave the page only a narrow strip.
 */
const renderDrawerError = (retry: () => void, error: unknown) => (
  <div className="fixed inset-x-4 top-16 z-menu rounded-card bg-surface shadow-float print:hidden">
    <DefaultErrorFallback error={error} retry={retry} />
  </div>
)

function DrawerPlaceholder() {
  // If the user starts typing before the drawer has loaded, do not open it: it would take the focus in the middle of a
  // sentence.
  useEffect(() => {
    addEventListener('input', closeMobileNav)
    return () => removeEventListener('input', closeMobileNav)
  }, [])
  return <TopProgressBar active={useMobileNav()} className="fixed inset-x-0 top-0 z-menu" />
}

const NavigationDrawer = lazyComponent(() => import('./NavigationDrawer.tsx'), 'NavigationDrawer')

function SidebarColumns() {
  const t = useTexts(navTexts)
  const [chatsHidden, toggleChats] = useChatsHidden()
  const toggle = useRef<HTMLButtonElement>(null)
  const paneId = useId()
  const toggleLabel = t(chatsHidden ? 'nav.show_chats' : 'nav.hide_chats')

  function collapse() {
    toggleChats()
    toggle.current?.focus()
  }

  return (
    <aside aria-label={t('nav.navigation')} className="flex shrink-0 print:hidden">
      <div className="flex w-16 flex-col items-center pt-3.5 pb-3">
        <LiveLogo size={29} />
        <TooltipHint label={toggleLabel}>
          <button
            ref={toggle}
            type="button"
            aria-label={toggleLabel}
            aria-expanded={!chatsHidden}
            aria-controls={paneId}
            onClick={toggleChats}
            className={`${rowClasses.square} mt-3.5`}
          >
            <ChatBubbleOvalLeftIcon />
          </button>
        </TooltipHint>
        <hr className="mt-3 mb-2 w-6 border-ink/11" />
        <SectionsRail />
      </div>
      <div id={paneId} hidden={chatsHidden} className="flex w-62 flex-col pt-3">
        <ChatList onCollapse={collapse} />
      </div>
    </aside>
  )
}

/** Modules, sections and conversations: two columns on a wide screen, a drawer on a narrow one. */
export const Sidebar = memo(function Sidebar() {
  if (useMediaQuery('(min-width: 48rem)')) return <SidebarColumns />
  return (
    <ErrorBoundary loading={<DrawerPlaceholder />} fallback={renderDrawerError}>
      <NavigationDrawer />
    </ErrorBoundary>
  )
})
