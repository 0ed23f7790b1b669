import { type ReactNode, useRef } from 'react'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { type ViewTab, ViewTabs } from '#kit/page/ViewTabs.tsx'
import { Kept } from './Kept.tsx'

export type PageTab<Tab extends string> = ViewTab<Tab> & { content?: ReactNode }

export type TabStrip<Tab extends string> = {
  items: readonly PageTab<Tab>[]
  value: Tab
  onChange: (tab: Tab) => void
  label: string
  idBase: string
  overflow?: 'menu' | 'scroll'
}

type Props<Tab extends string> = { tabs: TabStrip<Tab>; toolbar?: ReactNode; notices?: ReactNode; children?: ReactNode }

/** The bar that stays at the top, and the open tab under it. The notices stay with the bar, in sight of every row. */
export function PageTabs<Tab extends string>({ tabs, toolbar, notices, children }: Props<Tab>) {
  const start = useRef<HTMLDivElement>(null)
  const { items, value, idBase } = tabs

  /** Far down a list, what the bar opens or finds would appear out of sight. */
  const returnToStart = () => start.current?.scrollIntoView({ block: 'nearest' })

  function openTab(tab: Tab) {
    returnToStart()
    tabs.onChange(tab)
  }

  return (
    <div>
      <div ref={start} />
      <div className="sticky top-0 z-10 -mx-3 grid gap-2 bg-page px-3 py-3 md:-mx-6 md:px-6 print:hidden">
        <div className="flex min-w-0 flex-wrap items-center gap-2">
          <div className="min-w-0 grow-999">
            <ViewTabs overflow="scroll" {...tabs} onChange={openTab} />
          </div>
          {toolbar && (
            <div
              onClickCapture={returnToStart}
              onInputCapture={returnToStart}
              className="flex min-w-0 grow flex-wrap items-center justify-end gap-2"
            >
              {toolbar}
            </div>
          )}
        </div>
        {notices}
      </div>
      <div
        role="tabpanel"
        id={`${idBase}-panel`}
        aria-labelledby={`${idBase}-tab-${value}`}
        className="flex flex-col gap-4 [&_:is(tr,input,button)]:scroll-mt-36"
      >
        {items.map((item) => (
          <Kept key={item.value} shown={item.value === value}>
            <ErrorBoundary>{item.content}</ErrorBoundary>
          </Kept>
        ))}
        <ErrorBoundary resetKey={value}>{children}</ErrorBoundary>
      </div>
    </div>
  )
}
