import { type ReactNode, useEffect } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { PageHero } from '#kit/page/PageHero.tsx'
import { AssistantSpacer } from '#kit/sections/AssistantSpacer.tsx'
import { Breadcrumb } from '#kit/topbar/Breadcrumb.tsx'
import { TopBar } from '#kit/topbar/TopBar.tsx'
import { overrideScreenLanguage, PageLanguageContext } from '#locale/language.ts'
import type { Icon } from '#locale/lineIcon.tsx'

const CANVAS =
  '@container min-h-0 flex-1 overflow-y-auto bg-page px-3 pb-6 md:px-6 print:overflow-visible print:pb-0 **:data-card:border-transparent **:data-card:shadow-card'

/** For content that is in Spanish for every user. Its fields, error messages and dialogs are then in Spanish too. */
function SpanishOnly({ children }: { children: ReactNode }) {
  useEffect(() => overrideScreenLanguage('es'), [])
  return <PageLanguageContext value="es">{children}</PageLanguageContext>
}

type Props = {
  icon: Icon
  title: string
  subtitle?: string
  breadcrumb: string
  refreshing?: boolean
  /** Whether to leave space at the end for the docked assistant. */
  docked?: boolean
  /**
   * Whether the page is translated into the user's language. By default, pages of this kind are in Spanish for every
   * user.
   */
  translated?: boolean
  /** Buttons beside the title, or below it if they do not fit. */
  actions?: ReactNode
  children: ReactNode
}

/** The top bar, and below it the scrolling gray page with its title. */
export function PageCanvas(props: Props) {
  const { breadcrumb, refreshing = false, docked, translated, actions, children, ...hero } = props
  return (
    <>
      <TopBar>
        <Breadcrumb items={[breadcrumb]} />
      </TopBar>
      <TopProgressBar active={refreshing} className="absolute inset-x-0 top-13 z-20" />
      <div className={classNames(CANVAS, docked && 'scroll-pb-24 pb-24')}>
        <div className="page-head flex flex-wrap items-center justify-between gap-x-6 gap-y-3 py-4 low:py-2">
          <PageHero {...hero} className="section-page-hero" />
          {actions}
        </div>
        {translated ? children : <SpanishOnly>{children}</SpanishOnly>}
        {docked && <AssistantSpacer />}
      </div>
    </>
  )
}
