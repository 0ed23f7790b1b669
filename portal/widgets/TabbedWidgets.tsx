import { type ComponentProps, memo } from 'react'
import { FormScope, leaveForms } from '#kit/fields/useLeaveCheck.ts'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { SectionWidgetGroup } from './SectionWidgetGroup.tsx'

type StripProps = { title: string; tabs: string[]; tab?: string; onChange: (tab: string) => void }

/** The tabs of a section. Changing the tab discards the forms of the current one, after a confirmation. */
export function TabStrip({ title, tabs, tab = '', onChange }: StripProps) {
  const items = tabs.map((name) => ({ value: name, label: name }))
  const changeTab = (name: string) => name !== tab && void leaveForms('tab', () => onChange(name))
  return <ViewTabs label={title} items={items} value={tab} onChange={changeTab} />
}

type Props = ComponentProps<typeof SectionWidgetGroup> & { tab?: string }

/** Shows the visible widgets: one grid for those outside the tabs, and one for those of the selected tab. */
export const TabbedWidgets = memo(function TabbedWidgets({ widgets, tab, ...card }: Props) {
  const isInTab = ({ pestana }: { pestana?: string }) => tab !== undefined && pestana === tab
  const outside = widgets.filter((widget) => !isInTab(widget))
  return (
    <div className="isolate flex flex-col gap-4.5">
      {outside.length > 0 && <SectionWidgetGroup {...card} widgets={outside} />}
      {tab !== undefined && (
        <div role="tabpanel" aria-label={tab}>
          <FormScope value="tab">
            <SectionWidgetGroup {...card} widgets={widgets.filter(isInTab)} />
          </FormScope>
        </div>
      )}
    </div>
  )
})
