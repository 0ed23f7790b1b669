import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { useCan } from '#core/access.ts'
import { WindowsDownloadLink } from '#core/account/WindowsDownloadLink.tsx'
import { boardQuery } from '#core/queries.ts'
import { classNames } from '#core/ui/classNames.ts'
import { TooltipHint } from '#core/ui/TooltipHint.tsx'
import { ScrollRail } from '#kit/lists/ScrollRail.tsx'
import { useScrollRail } from '#kit/lists/useScrollRail.ts'
import { useMenuModules } from '#kit/menuModules.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { rowClasses } from '../rowClasses.ts'
import { ReorderableSectionList } from './ReorderableSectionList.tsx'
import { createModuleItems, createSectionItems } from './sidebarItems.ts'
import { TemplatesGalleryButton } from './TemplatesGalleryButton.tsx'

function DesktopProgramLink({ mobile }: { mobile: boolean }) {
  const t = useTexts()
  const language = { english: t.language === 'en', portuguese: t.language === 'pt' }
  if (mobile)
    return (
      <WindowsDownloadLink
        {...language}
        className={classNames(rowClasses.line, 'm-3 mt-auto h-11 shrink-0 text-muted')}
      />
    )
  return (
    <TooltipHint label={t.pick('Descargar para Windows', 'Download for Windows', 'Baixar para Windows')}>
      <WindowsDownloadLink
        {...language}
        iconOnly
        nativeTooltip={false}
        className={`${rowClasses.square} mx-auto mt-auto`}
      />
    </TooltipHint>
  )
}

type Props = { mobile?: boolean; onNavigate?(): void }

/** The links to modules and sections: icons in the sidebar, titles in the drawer. */
export function SectionsRail({ mobile = false, onNavigate }: Props) {
  const t = useTexts(navTexts)
  const can = useCan()
  const menu = useMenuModules()
  const { data: board } = useQuery(boardQuery)
  // Show nothing until the modules have loaded. The saved order arrives with them, and the sections would change
  // places.
  const items = menu.cargando ? [] : [...createModuleItems(menu.modulos, can), ...createSectionItems(board ?? [])]
  const { ref, rail, update, jump } = useScrollRail([items.length])

  // Scroll to the current page. The user may have opened it with a link or a search.
  const { pathname } = useLocation()
  useEffect(() => {
    ref.current?.querySelector('[aria-current=page]')?.scrollIntoView({ block: 'nearest' })
  }, [ref, pathname, items.length])

  return (
    <nav aria-label={t('nav.secciones')} className="relative flex min-h-0 w-full flex-1 flex-col">
      {mobile && <h2 className="mb-1.5 flex h-8 shrink-0 items-center px-5.5 font-bold">{t('nav.secciones')}</h2>}
      <div
        ref={ref}
        onScroll={update}
        className={`scroll-pt-1 scroll-pb-6 overflow-y-auto overflow-x-hidden pt-1 pb-3 [scrollbar-width:none] ${mobile ? 'px-3' : ''}`}
      >
        <ReorderableSectionList
          // Remount when the first complete list has arrived, so that only sections that are added later are
          // highlighted as new.
          key={String(board !== undefined && !menu.cargando)}
          items={items}
          savedOrder={menu.orden}
          onSaveOrder={menu.guardarOrden}
          onNavigate={onNavigate}
          compact={!mobile}
        />
        {mobile && board && menu.cargado && !items.length && (
          <p className="px-2.5 py-3 text-compact text-muted">{t('nav.sin_secciones')}</p>
        )}
      </div>
      <ScrollRail rail={rail} onJump={jump} className="right-0 bottom-20" />
      {/* The rows fade out above the buttons. */}
      <div className="pointer-events-none relative h-2 shrink-0 before:absolute before:inset-x-0 before:bottom-full before:h-5 before:bg-linear-to-t before:from-sidebar" />
      <TemplatesGalleryButton mobile={mobile} />
      <DesktopProgramLink mobile={mobile} />
    </nav>
  )
}
