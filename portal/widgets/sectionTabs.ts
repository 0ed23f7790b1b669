import { asText } from '#base/values.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'

const tabOf = ({ pestana }: WidgetRecord) => asText(pestana)

/**
 * Returns the tabs in the order of the widgets, and the selected one: the first of `wishes` that is a tab, else the
 * first tab.
 */
export function chooseTab(widgets: readonly WidgetRecord[], ...preferredTabs: Array<string | null | undefined>) {
  const tabs = [...new Set(widgets.map(tabOf).filter(Boolean))]
  return { tabs, tab: preferredTabs.find((wish) => wish && tabs.includes(wish)) ?? tabs[0] }
}

/** Returns the widgets that are visible in a tab: first those outside all tabs, then its own. */
export const visibleWidgets = (widgets: readonly WidgetRecord[], tab?: string) => [
  ...widgets.filter((widget) => !tabOf(widget)),
  ...widgets.filter((widget) => tabOf(widget) === tab),
]
