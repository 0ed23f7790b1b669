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
  /** Describes the current screen for the assistant. */
  description: string
  /** The same description in the user's language, for pages that are translated. */
  shown?: string
  /** The cache keys that the assistant's changes refresh. By default, those of `writes`. */
  keys?: StaleKeys
  /** The page's name for the assistant. By default, the one in the top bar. */
  title?: string
  /** For an assistant that gets only a part of the screen. */
  className?: string
}

type Props<Tab extends string> = {
  icon: Icon
  title: string
  subtitle?: string
  /** The page's name in the top bar. By default, `title`. */
  breadcrumb?: string
  /** The text for a user without access. It replaces the whole page. */
  noAccessText?: string | false
  /** Replaces the tiles and tabs while the page has no data for them. */
  replacement?: ReactNode
  /**
   * The queries of the tiles. The page shows a skeleton until all of them have finished, and an error message if one
   * fails.
   */
  figures?: QueryState[]
  refreshing?: boolean
  /** See `PageCanvas`. */
  translated?: boolean
  /** `StatTile`s and `TileButton`s. */
  tiles?: ReactNode
  tabs: TabStrip<Tab>
  /** For content that sticks below the tabs. See `PageTabs`. */
  providesBarHeight?: boolean
  /** Shown beside the tabs: `SearchBox`, `RefreshButton`, `FormToggle` and controls of the page. */
  toolbar?: ReactNode
  /** Shown above the messages on every tab. */
  strip?: ReactNode
  writes?: Writes
  assistant?: Assistant
  /** Content that belongs to no single tab, such as drawers, or a list that the tabs only filter. */
  children?: ReactNode
}

function DockedAssistant({
  section,
  description,
  shown,
  keys,
  title,
  tabName,
  className,
}: Assistant & { title: string; tabName?: string }) {
  useScreenDescription(section, description, shown ?? { Vista: tabName })
  return (
    <div className={className}>
      <ScreenAssistant section={section} titulo={title} alsoRefresh={keys} />
    </div>
  )
}

export function OperationalPage<Tab extends string>(props: Props<Tab>) {
  const { title, breadcrumb = title, noAccessText, figures = [], tiles, writes, assistant } = props
  const tabName = props.tabs.items.find(({ value }) => value === props.tabs.value)?.label
  // After the first render, keep the page and its typed text, even if the figures are fetched again from scratch.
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
        {noAccessText && <AccessNotice>{noAccessText}</AccessNotice>}
        {!noAccessText && !hasRendered && <LoadingPage />}
        {!noAccessText && hasRendered && props.replacement}
        {!noAccessText && hasRendered && !props.replacement && (
          <ClosesOnCompanyChange value={props.replacement !== undefined}>
            <div className="grid gap-3 pb-1 empty:hidden">
              {tiles && <TileRow>{tiles}</TileRow>}
              <FiguresFailure queries={figures} />
            </div>
            <PageTabs
              tabs={props.tabs}
              toolbar={props.toolbar}
              providesBarHeight={props.providesBarHeight}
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
      {assistant && !noAccessText && (
        <DockedAssistant keys={writes?.keys} title={breadcrumb} tabName={tabName} {...assistant} />
      )}
    </>
  )
}
