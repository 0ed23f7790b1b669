import { type ReactNode, useId } from 'react'
import { type ViewTab, ViewTabs } from '#kit/page/ViewTabs.tsx'

type Props<Value extends string> = {
  label: string
  items: readonly ViewTab<Value>[]
  value: Value
  onChange: (value: Value) => void
  /** The selected tab's content. It remounts whenever the tab changes. */
  children: ReactNode
}

export function SubTabs<Value extends string>({ children, ...tabs }: Props<Value>) {
  const id = useId()
  return (
    <div className="flex min-w-0 flex-col gap-4">
      <div className="border-line border-b pb-2">
        <ViewTabs {...tabs} idBase={id} />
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
