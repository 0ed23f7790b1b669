import { type ReactNode, useState } from 'react'
import type { StaleKeys } from '#core/cacheKeys.ts'
import { ClosesOnCompanyChange } from '#kit/fields/useLeaveCheck.ts'
import { LoadingPage } from '#kit/loading/LoadingPage.tsx'
import { TileRow } from '#kit/page/TileRow.tsx'
import { useDescribeToAssistant } from '#kit/sections/sectionContext.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { ScreenAssistant } from '#sections/ScreenAssistant.tsx'
import { AccessDenied } from './AccessDenied.tsx'
import { FiguresFailure, WriteResultAlert } from './PageAlerts.tsx'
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
  /** The cache keys to refresh after a change by the assistant. By default, those of `writes`. */
  keys?: StaleKeys
  /** The page's name for the assistant. By default, the one in the top bar. */
  title?: string
  /** The classes of the box around the assistant, for example to limit it to a part of the screen. */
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
  /** Set this if the page has content that sticks below the tabs. See `PageTabs`. */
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
  useDescribeToAssistant(section, description, shown ?? { Vista: tabName })
  return (
    <div className={className}>
      <ScreenAssistant section={section} titulo={title} alsoRefresh={keys} />
    </div>
  )
}

export function OperationalPage<Tab extends string>(props: Props<Tab>) {
  const { title, breadcrumb = title, noAccessText, figures = [], tiles, writes, assistant } = props
  const tabName = props.tabs.items.find(({ value }) => value === props.tabs.value)?.label
  // Once the page has been rendered, keep it, even if its figures are fetched again from scratch. Otherwise typed text
  // would be lost.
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
        {noAccessText && <AccessDenied>{noAccessText}</AccessDenied>}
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
                  {writes && <WriteResultAlert writes={writes} />}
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
