import { Tabs } from 'radix-ui'
import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'
import { BrandLogo } from '#core/ui/BrandLogo.tsx'
import { IconButton } from '#core/ui/Button.tsx'
import { DialogTitle, Modal } from '#kit/dialogs/Dialog.tsx'
import { closeMobileNav, useMobileNav } from '#kit/navStore.ts'
import { MENU_BUTTON_ID } from '#kit/topbar/TopBar.tsx'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { ChatList } from './chats/ChatList.tsx'
import { SectionsRail } from './sections/SectionsRail.tsx'

const TAB =
  'touch-target h-9 flex-1 rounded-compact text-compact text-muted aria-selected:bg-surface aria-selected:font-semibold aria-selected:text-ink aria-selected:shadow-card'
const PANEL = 'flex min-h-0 flex-1 flex-col outline-none'

const focusMenuButton = () => document.getElementById(MENU_BUTTON_ID)?.focus()

export function NavigationDrawer() {
  const t = useTexts(commonTexts, navTexts)
  const open = useMobileNav()
  const { pathname } = useLocation()
  // Close the drawer on every change of page, and when the window becomes wider.
  useEffect(() => closeMobileNav, [pathname])

  // While a page is loading, the menu button belongs to a placeholder. If that button has the focus and disappears,
  // focus the menu button of the loaded page.
  const focusReturned = useRef(false)
  useEffect(() => {
    if (focusReturned.current && document.activeElement === document.body) focusMenuButton()
    focusReturned.current = false
  }, [pathname])

  function returnFocus(event: Event) {
    event.preventDefault()
    focusMenuButton()
    focusReturned.current = true
    // If the user focuses something else, such as the composer, the menu button must not get the focus again.
    const forgetReturn = () => {
      focusReturned.current = false
    }
    document.addEventListener('focusin', forgetReturn, { once: true })
  }

  return (
    <Modal
      open={open}
      onClose={closeMobileNav}
      onCloseAutoFocus={returnFocus}
      overlayClassName="z-drawer"
      className="fixed inset-y-0 left-0 z-drawer flex w-[min(320px,86vw)] animate-slide-in flex-col bg-sidebar shadow-float outline-none"
    >
      <DialogTitle className="sr-only">{t('nav.navigation')}</DialogTitle>
      <div className="flex h-13 shrink-0 items-center gap-2.5 pr-2 pl-4 font-bold text-card">
        <BrandLogo size={25} />
        BRIVOK
        <IconButton label={t('c.cerrar')} onClick={closeMobileNav} className="ml-auto size-10">
          <CloseIcon />
        </IconButton>
      </div>
      <Tabs.Root defaultValue={pathname === '/' || pathname.startsWith('/c/') ? 'chats' : 'sections'} className={PANEL}>
        <Tabs.List aria-label={t('nav.navigation')} className="mx-3 mb-2 flex gap-0.5 rounded-control bg-hover p-0.75">
          <Tabs.Trigger value="sections" className={TAB}>
            {t('nav.secciones')}
          </Tabs.Trigger>
          <Tabs.Trigger value="chats" className={TAB}>
            {t('nav.conversations')}
          </Tabs.Trigger>
        </Tabs.List>
        <Tabs.Content value="sections" tabIndex={-1} className={PANEL}>
          <SectionsRail mobile onNavigate={closeMobileNav} />
        </Tabs.Content>
        <Tabs.Content value="chats" tabIndex={-1} className={`${PANEL} pl-2`}>
          <ChatList mobile onNavigate={closeMobileNav} />
        </Tabs.Content>
      </Tabs.Root>
    </Modal>
  )
}
