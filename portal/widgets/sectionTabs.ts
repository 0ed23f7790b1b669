import { asText } from '#base/values.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'

const tabOf = ({ pestana }: WidgetRecord) => asText(pestana)

/** The tabs in the order in which the widgets name them; the chosen one is the first wish that names a tab. */
export function chooseTab(widgets: readonly WidgetRecord[], ...wishes: Array<string | null | undefined>) {
  const tabs = [...new Set(widgets.map(tabOf).filter(Boolean))]
  return { tabs, tab: wishes.find((wish) => wish && tabs.includes(wish)) ?? tabs[0] }
}

/** What is in sight under a tab: the widgets that stand outside all tabs, then its own. */
export const visibleWidgets = (widgets: readonly WidgetRecord[], tab?: string) => [
  ...widgets.filter((widget) => !tabOf(widget)),
  ...widgets.filter((widget) => tabOf(widget) === tab),
]
