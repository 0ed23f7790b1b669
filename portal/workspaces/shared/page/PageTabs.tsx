import { type CSSProperties, type ReactNode, useRef } from 'react'
import { useElementSize } from '#base/useElementSize.ts'
import { classNames } from '#core/ui/classNames.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { KeepMounted } from '#kit/page/KeepMounted.tsx'
import { PrintOnly } from '#kit/page/PrintOnly.tsx'
import { type ViewTab, ViewTabs } from '#kit/page/ViewTabs.tsx'

type PageTab<Tab extends string> = ViewTab<Tab> & {
  content?: ReactNode
  /**
   * Whether a new message pushes this tab's content down in a narrow window. By default, the content stays where it is,
   * and the message covers its first rows.
   */
  movesBelowMessages?: boolean
}

export type TabStrip<Tab extends string> = {
  items: readonly PageTab<Tab>[]
  value: Tab
  onChange: (tab: Tab) => void
  label: string
  idBase: string
  overflow?: 'menu' | 'scroll'
}

/**
 * The bar sticks to the top, except in a very low window. On a touch screen, it also sticks there while a field in the
 * bar has focus, because the window may only be low due to the on-screen keyboard.
 */
const BAR_ON_PAGE =
  'sticky top-0 z-10 -mx-3 bg-page px-3 py-3 low:py-2 md:-mx-6 md:px-6 cramped:not-focus-within:static pointer-fine:cramped:static'
/**
 * If no tiles are between the title and the bar, remove the space below the title, because the bar has its own padding.
 */
const AFTER_HEAD = '[.page-head+&,.page-head+:empty+&]:-mt-3'
/** The bar sticks below the section's filter bar, and moves up behind it when the end of the widget scrolls past. */
const BAR_IN_WIDGET =
  'top-(--section-bar-height,0px) z-9 pb-3 in-data-flat:sticky in-data-flat:bg-page in-data-flat:pt-3'

type Props<Tab extends string> = {
  tabs: TabStrip<Tab>
  toolbar?: ReactNode
  notices?: ReactNode
  /**
   * Whether the tabs are inside a widget. The bar then has the widget's width, and sticks to the top only if the widget
   * has no frame.
   */
  inWidget?: boolean
  /**
   * Whether to provide the bar's height as `--bar-height`, for content that sticks below the bar, such as a table
   * header. Set this only if needed, because each change of the height restyles every row.
   */
  providesBarHeight?: boolean
  children?: ReactNode
}

/**
 * The tab bar, which sticks to the top, and the open tab below it. Messages are part of the bar, so that they are
 * visible from every row.
 */
export function PageTabs<Tab extends string>(props: Props<Tab>) {
  const { tabs, toolbar, notices, inWidget, providesBarHeight, children } = props
  const start = useRef<HTMLDivElement>(null)
  const [bar, { height }] = useElementSize()
  const { items, value, idBase } = tabs
  const open = items.find((item) => item.value === value)

  /**
   * Scrolls up to the start of the tab. If the user has scrolled far down, a form or search result that the bar opens
   * would otherwise be out of view.
   */
  const scrollToStart = () => start.current?.scrollIntoView({ block: 'nearest' })

  function openTab(tab: Tab) {
    scrollToStart()
    tabs.onChange(tab)
  }

  return (
    <div className={AFTER_HEAD}>
      <div ref={start} className="scroll-mt-(--section-bar-height)" />
      <div
        ref={providesBarHeight ? bar : undefined}
        className={classNames('grid gap-2 print:hidden', inWidget ? BAR_IN_WIDGET : BAR_ON_PAGE)}
      >
        <div className="flex min-w-0 flex-wrap items-center gap-2">
          <div className="min-w-0 grow-999">
            <ViewTabs overflow="scroll" {...tabs} onChange={openTab} />
          </div>
          {toolbar && (
            <div
              onClickCapture={scrollToStart}
              onInputCapture={scrollToStart}
              className="flex min-w-0 grow flex-wrap items-center justify-end gap-2"
            >
              {toolbar}
            </div>
          )}
        </div>
        {notices}
      </div>
      <PrintOnly text={open?.label ?? ''} className="open-tab mb-2 font-bold text-heading" />
      <div
        role="tabpanel"
        id={`${idBase}-panel`}
        aria-labelledby={`${idBase}-tab-${value}`}
        style={{ '--bar-height': `calc(${height}px + var(--section-bar-height, 0px))` } as CSSProperties}
        className={classNames(
          'flex flex-col gap-4 [&_:is(tr,input,button)]:scroll-mt-[calc(9rem+var(--section-bar-height,0px))] cramped:[&_:is(input,button)]:scroll-mt-8!',
          open?.movesBelowMessages && '@max-xl:keeps-own-position',
        )}
      >
        {items.map((item) => (
          <KeepMounted key={item.value} visible={item.value === value}>
            <ErrorBoundary>{item.content}</ErrorBoundary>
          </KeepMounted>
        ))}
        <ErrorBoundary resetKey={value}>{children}</ErrorBoundary>
      </div>
    </div>
  )
}
