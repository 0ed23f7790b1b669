import { type ReactNode, useId } from 'react'
import { type ViewTab, ViewTabs } from '#kit/page/ViewTabs.tsx'

const HEADING_BAND =
  'flex flex-wrap items-center justify-between gap-x-6 gap-y-3 rounded-card border border-line bg-soft px-4 py-3'

type Props<Value extends string> = {
  label: string
  items: readonly ViewTab<Value>[]
  value: Value
  onChange: (value: Value) => void
  /** Shown to the left of the tabs, or above them if there is not enough space. */
  heading?: ReactNode
  /** The selected tab's content. It remounts whenever the tab changes. */
  children: ReactNode
}

export function SubTabs<Value extends string>({ heading, children, ...tabs }: Props<Value>) {
  const id = useId()
  return (
    <div className="flex min-w-0 flex-col gap-4">
      <div className={heading ? HEADING_BAND : 'border-line border-b pb-2'}>
        {heading}
        <div className="max-w-full">
          <ViewTabs {...tabs} idBase={id} overflow={heading ? 'scroll' : 'menu'} />
        </div>
      </div>
      <div
        key={tabs.value}
        role="tabpanel"
        id={`${id}-panel`}
        aria-labelledby={`${id}-tab-${tabs.value}`}
        className="flex min-w-0 flex-col gap-4"
      >
        {children}
      </div>
    </div>
  )
}
