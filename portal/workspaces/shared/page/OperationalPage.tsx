import { type ReactNode, useState } from 'react'
import type { StaleKeys } from '#core/cacheKeys.ts'
import { ClosesOnCompanyChange } from '#kit/fields/useLeaveCheck.ts'
import { LoadingPage } from '#kit/loading/LoadingPage.tsx'
import { TileRow } from '#kit/page/TileRow.tsx'
import { useScreenDescription } from '#kit/sections/sectionContext.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { ScreenAssistant } from '#sections/ScreenAssistant.tsx'
import { AccessNotice } from './AccessNotice.tsx'
import { FiguresFailure, WriteNotice } from './Notices.tsx'
import { PageCanvas } from './PageCanvas.tsx'
import { PageTabs, type TabStrip } from './PageTabs.tsx'
import type { QueryState } from './queryState.ts'
import type { Writes } from './useWrites.ts'

type Assistant = {
  section: string
  /** What the user is looking at. */
  description: string
  /** The same in the user's language, where the page speaks it. */
  shown?: string
  /** What its writes make stale on this page: the keys of `writes` unless given. */
  keys?: StaleKeys
  /** Where it is not the page's name in the top bar. */
  title?: string
}

type Props<Tab extends string> = {
  icon: Icon
  title: string
  subtitle?: string
  /** The page's name in the top bar, where it is not the title. */
  breadcrumb?: string
  /** For a user without access: the sentence that stands in place of everything else. */
  denied?: string | false
  /** Stands in place of tiles and tabs while the page has nothing to show them for. */
  instead?: ReactNode
  /** The queries behind the tiles. The page begins as a skeleton until each has answered, and tells when one fails. */
  figures?: QueryState[]
  refreshing?: boolean
  /** As for `PageCanvas`. */
  translated?: boolean
  /** `StatTile`s and `TileButton`s. */
  tiles?: ReactNode
  tabs: TabStrip<Tab>
  /** For what is to stay under the tabs: see `PageTabs`. */
  tellsBarHeight?: boolean
  /** Beside the tabs: `SearchBox`, `RefreshButton`, `FormToggle` and the page's own controls. */
  toolbar?: ReactNode
  /** Above the notices, whatever the tab. */
  strip?: ReactNode
  writes?: Writes
  assistant?: Assistant
  /** What belongs to no single tab: drawers, or a list that the tabs only filter. */
  children?: ReactNode
}

function DockedAssistant({
  section,
  description,
  shown,
  keys,
  title,
  tabName,
}: Assistant & { title: string; tabName?: string }) {
  useScreenDescription(section, description, shown ?? { Vista: tabName })
  return <ScreenAssistant section={section} titulo={title} alsoRefresh={keys} />
}

export function OperationalPage<Tab extends string>(props: Props<Tab>) {
  const { title, breadcrumb = title, denied, figures = [], tiles, writes, assistant } = props
  const tabName = props.tabs.items.find(({ value }) => value === props.tabs.value)?.label
  // Once drawn the page stays, with what was typed, even when its figures are read from nothing again.
  const [hasRendered, setHasRendered] = useState(false)
  if (!hasRendered && figures.every(({ isFetched }) => isFetched)) setHasRendered(true)

  return (
    <>
      <PageCanvas
        icon={props.icon}
        title={title}
        subtitle={props.subtitle}
        breadcrumb={breadcrumb}
        refreshing={hasRendered && props.refreshing}
        docked={Boolean(assistant)}
        translated={props.translated}
      >
        {denied && <AccessNotice>{denied}</AccessNotice>}
        {!denied && !hasRendered && <LoadingPage />}
        {!denied && hasRendered && props.instead}
        {!denied && hasRendered && !props.instead && (
          <ClosesOnCompanyChange value={props.instead !== undefined}>
            <div className="grid gap-3 pb-1 empty:hidden">
              {tiles && <TileRow>{tiles}</TileRow>}
              <FiguresFailure queries={figures} />
            </div>
            <PageTabs
              tabs={props.tabs}
              toolbar={props.toolbar}
              tellsBarHeight={props.tellsBarHeight}
              notices={
                <>
                  {props.strip}
                  {writes && <WriteNotice writes={writes} />}
                </>
              }
            >
              {props.children}
            </PageTabs>
          </ClosesOnCompanyChange>
        )}
      </PageCanvas>
      {assistant && !denied && (
        <DockedAssistant keys={writes?.keys} title={breadcrumb} tabName={tabName} {...assistant} />
      )}
    </>
  )
}
