import type { ReactNode } from 'react'
import { useCurrentUser } from '#core/session.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { preloadNovedadesPanel } from '#core/updates/LazyNovedadesPanel.tsx'
import { useNewBuild } from '#core/updates/newBuild.ts'
import { useNovedadesUnread } from '#core/updates/useNovedadesUnread.ts'
import { MenuIcon, NotificationsIcon, SettingsIcon } from '#locale/brivokUiIcons.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { newsTexts } from '#locale/texts/news.ts'
import { useTexts } from '#locale/translate.ts'
import { openMobileNav, openSettings, openTopBarDialog } from '../navStore.ts'
import { CompanySelector } from './CompanySelector.tsx'
import { OverflowActions } from './OverflowActions.tsx'
import { PrintHeader } from './PrintHeader.tsx'
import { UserMenu } from './UserMenu.tsx'

/** The id of the button that gets the focus when the navigation drawer closes. */
export const MENU_BUTTON_ID = 'open-navigation'

const DOT = <span className="absolute top-1.75 right-2 size-1.5 rounded-full bg-accent ring-[1.5px] ring-topbar" />

/** The top bar of every signed-in page. `children` are the title, and `actions` are the buttons of the page. */
export function TopBar({ children, actions }: { children?: ReactNode; actions?: ReactNode }) {
  const t = useTexts(navTexts, newsTexts)
  const newBuild = useNewBuild()
  const { hayNuevas } = useNovedadesUnread(useCurrentUser()?.username)
  const newsLabel = hayNuevas ? `${t('nav.novedades')}: ${t('news.hay_nuevas')}` : t('nav.novedades')

  return (
    <>
      <PrintHeader />
      <header className="@container/bar relative z-20 flex h-13 shrink-0 items-center gap-1 bg-topbar pr-3 pl-2 max-md:border-b md:pl-5 print:hidden">
        <IconButton
          id={MENU_BUTTON_ID}
          label={t('nav.menu')}
          title={t('nav.menu')}
          onClick={openMobileNav}
          className="md:hidden"
        >
          <MenuIcon />
        </IconButton>
        <div className="flex min-w-0 flex-1 items-center gap-2 pr-2">{children}</div>
        <CompanySelector />
        <OverflowActions badge={(hayNuevas || newBuild.available) && DOT}>
          {actions}
          <span className="mx-1.5 h-4.5 w-px bg-line max-md:hidden" />
          {newBuild.available && (
            <button
              type="button"
              data-captioned=""
              title={t('nav.version_nueva')}
              onClick={newBuild.apply}
              className="flex h-7 items-center gap-1.5 rounded-full bg-accent-soft px-2.5 text-accent text-pill max-md:rounded-control"
            >
              <span className="size-1.5 animate-pulse rounded-full bg-accent" />
              {t('nav.actualizar')}
            </button>
          )}
          <IconButton label={t('nav.config')} title={t('nav.config')} onClick={() => openSettings()}>
            <SettingsIcon />
          </IconButton>
          <IconButton
            label={newsLabel}
            title={newsLabel}
            onPointerEnter={preloadNovedadesPanel}
            onClick={() => openTopBarDialog('news')}
          >
            <NotificationsIcon />
            {hayNuevas && DOT}
          </IconButton>
        </OverflowActions>
        <UserMenu />
      </header>
    </>
  )
}
