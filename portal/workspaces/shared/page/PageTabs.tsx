import { type CSSProperties, type ReactNode, useRef } from 'react'
import { useElementSize } from '#base/useElementSize.ts'
import { classNames } from '#core/ui/classNames.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { KeepMounted } from '#kit/page/KeepMounted.tsx'
import { PrintOnly } from '#kit/page/PrintOnly.tsx'
import { type ViewTab, ViewTabs } from '#kit/page/ViewTabs.tsx'

type PageTab<Tab extends string> = ViewTab<Tab> & {
  content?: ReactNode
  /** In a narrow window a notice moves it down. Otherwise a scrolled page stays, and its first rows go under the bar. */
  makesWay?: boolean
}

export type TabStrip<Tab extends string> = {
  items: readonly PageTab<Tab>[]
  value: Tab
  onChange: (tab: Tab) => void
  label: string
  idBase: string
  overflow?: 'menu' | 'scroll'
}

/** Only a keyboard that comes and goes lets it stay while it is in use: under a mouse it would move away from the press. */
const BAR_ON_PAGE =
  'sticky top-0 z-10 -mx-3 bg-page px-3 py-3 low:py-2 md:-mx-6 md:px-6 cramped:not-focus-within:static pointer-fine:cramped:static'
/** Right under the title, past tiles that are not there, the bar's own room takes the place of the title's. */
const AFTER_HEAD = '[.page-head+&,.page-head+:empty+&]:-mt-3'
/** Under the section's own bar, also while it leaves with the end of its widget. */
const BAR_IN_WIDGET =
  'top-(--section-bar-height,0px) z-9 pb-3 in-data-flat:sticky in-data-flat:bg-page in-data-flat:pt-3'

type Props<Tab extends string> = {
  tabs: TabStrip<Tab>
  toolbar?: ReactNode
  notices?: ReactNode
  /** The bar then keeps within the widget, and stays at the top only where that has no frame. */
  inWidget?: boolean
  /** What is to stay under the bar, as a table's head, then finds its place in `--bar-height`. It restyles every row. */
  tellsBarHeight?: boolean
  children?: ReactNode
}

/** The bar that stays at the top, and the open tab under it. The notices stay with the bar, in sight of every row. */
export function PageTabs<Tab extends string>(props: Props<Tab>) {
  const { tabs, toolbar, notices, inWidget, tellsBarHeight, children } = props
  const start = useRef<HTMLDivElement>(null)
  const [bar, { height }] = useElementSize()
  const { items, value, idBase } = tabs
  const open = items.find((item) => item.value === value)

  /** Far down a list, what the bar opens or finds would appear out of sight. */
  const scrollToStart = () => start.current?.scrollIntoView({ block: 'nearest' })

  function openTab(tab: Tab) {
    scrollToStart()
    tabs.onChange(tab)
  }

  return (
    <div className={AFTER_HEAD}>
      <div ref={start} className="scroll-mt-(--section-bar-height)" />
      <div
        ref={tellsBarHeight ? bar : undefined}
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
          open?.makesWay && '@max-xl:[overflow-anchor:none]',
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
