import { asText } from '#base/values.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'

const tabNameOf = ({ pestana }: WidgetRecord) => asText(pestana)

/**
 * Returns the names of the tabs in the order of their widgets, and the selected one: the first of `preferredTabs` that
 * exists, else the first tab.
 */
export function getSectionTabs(widgets: readonly WidgetRecord[], ...preferredTabs: Array<string | null | undefined>) {
  const tabs = [...new Set(widgets.map(tabNameOf).filter(Boolean))]
  return { tabs, tab: preferredTabs.find((wish) => wish && tabs.includes(wish)) ?? tabs[0] }
}

/**
 * Returns the widgets that are visible while a tab is selected: first those that belong to no tab, then those of the
 * tab.
 */
export const widgetsVisibleInTab = (widgets: readonly WidgetRecord[], tab?: string) => [
  ...widgets.filter((widget) => !tabNameOf(widget)),
  ...widgets.filter((widget) => tabNameOf(widget) === tab),
]
