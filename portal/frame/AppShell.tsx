import { type FocusEvent, type KeyboardEvent, useEffect, useRef } from 'react'
import { Outlet, useLocation } from 'react-router'
import { useFocusAfterViewChange, useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { useStore } from '#base/store.ts'
import { isSwitchingCompany } from '#core/api/companySwitch.ts'
import type { FrameUser } from '#core/lastUser.ts'
import { AppearanceSync } from '#core/theme/AppearanceSync.tsx'
import { PAGE_HEADING_ID } from '#core/ui/PageHeading.tsx'
import { useIntroSuppressed } from '#core/updates/introSuppressed.ts'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { LeaveGuard } from '#kit/fields/LeaveGuard.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { MENU_MODULE_LIST, useMenuModules } from '#kit/menuModules.ts'
import { TopBarDialogs } from '#kit/topbar/TopBarDialogs.tsx'
import { useScreenLanguageOverride } from '#locale/language.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { BackgroundErrorsAndRecovery } from './BackgroundErrorsAndRecovery.tsx'
import { DesktopLaunchHandler } from './DesktopLaunchHandler.tsx'
import { Introductions } from './intro/Introductions.tsx'
import { useFollowRunningAnswers } from './live/useFollowRunningAnswers.ts'
import { useLiveEvents } from './live/useLiveEvents.ts'
import { useOpenRequestedConnection } from './session/useOpenRequestedConnection.ts'
import { useShowAuthorizationResult } from './session/useShowAuthorizationResult.ts'
import { SettingsDialog } from './settings/SettingsDialog.tsx'
import { Sidebar } from './sidebar/Sidebar.tsx'
import { usePrintInLightTheme } from './usePrintInLightTheme.ts'

/** Adds a module to the user's menu when its page is opened by URL. */
function useAddVisitedModuleToMenu() {
  const { pathname } = useLocation()
  const { cargado, agregar } = useMenuModules()
  const visited = MENU_MODULE_LIST.find(({ to }) => pathname.startsWith(to))?.id
  useEffect(() => {
    if (cargado && visited) agregar(visited).catch(() => {})
  }, [cargado, visited, agregar])
}

function SkipToContentButton() {
  const t = useTexts(navTexts)
  return (
    <button
      type="button"
      onClick={() => document.querySelector('main')?.focus()}
      className="not-focus:sr-only absolute top-3 left-3 z-popup rounded-control bg-surface px-3.5 py-2 shadow-float max-md:hidden"
    >
      {t('nav.saltar')}
    </button>
  )
}

const SCROLL_KEYS = ['PageUp', 'PageDown', 'Home', 'End', 'ArrowUp', 'ArrowDown', ' ']

/**
 * Lets the keyboard scroll the list that the user has clicked. A click on an empty part of the page focuses `main`, and
 * the browser would then scroll only outside `main`. So the next scroll key removes this focus.
 */
function useKeyboardScrollAfterClick() {
  // Keep a focus that came from the keyboard. In Safari, the next Tab would otherwise start at the top of the window.
  const wasClicked = useRef(false)
  return {
    onBlur({ target }: FocusEvent) {
      // If the target is still the active element, only the window has lost the focus.
      if (target !== document.activeElement) wasClicked.current = false
    },
    onMouseDown() {
      // Wait, because the browser moves the focus only after this event.
      setTimeout(() => {
        wasClicked.current = true
      })
    },
    onKeyDown({ target, currentTarget, key }: KeyboardEvent<HTMLElement>) {
      if (wasClicked.current && target === currentTarget && SCROLL_KEYS.includes(key)) currentTarget.blur()
    },
  }
}

/** `showsIntroductions` allows the welcome tour and the announcements. */
export function AppShell({
  user: { userKey, org },
  showsIntroductions,
}: {
  user: FrameUser
  showsIntroductions: boolean
}) {
  const pageLanguage = useScreenLanguageOverride()
  const introSuppressed = useIntroSuppressed()
  useLiveEvents(`${userKey}:${org}`)
  useFollowRunningAnswers()
  useAddVisitedModuleToMenu()
  useShowAuthorizationResult()
  useOpenRequestedConnection()
  usePrintInLightTheme()
  const isSwitching = useStore(isSwitchingCompany)
  useRestoreFocusAfterBusy(isSwitching)
  // After a navigation, focus the new page. The clicked link may have disappeared with the previous page, and the next
  // Tab would then start at the top of the sidebar.
  const main = useFocusAfterViewChange<HTMLElement>(useLocation().pathname)

  return (
    <div inert={isSwitching} className="flex min-h-0 flex-1">
      <AppearanceSync org={org} user={userKey} />
      <DesktopLaunchHandler />
      <SkipToContentButton />
      <Sidebar />
      <div className="frame-sheet">
        <main
          ref={main}
          aria-labelledby={PAGE_HEADING_ID}
          lang={pageLanguage}
          tabIndex={-1}
          {...useKeyboardScrollAfterClick()}
          className="relative flex min-w-0 flex-1 flex-col overflow-clip bg-sheet outline-none"
        >
          <TopProgressBar active={isSwitching} className="absolute inset-x-0 top-0 z-menu" />
          <Outlet />
        </main>
      </div>
      <SettingsDialog />
      <TopBarDialogs />
      <ConfirmDialogHost />
      <BackgroundErrorsAndRecovery />
      <LeaveGuard />
      {showsIntroductions && !introSuppressed && <Introductions userKey={userKey} />}
    </div>
  )
}
