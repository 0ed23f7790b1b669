import { type ComponentProps, memo } from 'react'
import { closeFormsAfterConfirmation, FormScope } from '#kit/fields/useLeaveCheck.ts'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { SectionWidgetGroup } from './SectionWidgetGroup.tsx'

type StripProps = { title: string; tabs: string[]; tab?: string; onChange: (tab: string) => void }

/** The tabs of a section. If the selected tab has unsaved text, the user must confirm before another tab opens. */
export function TabStrip({ title, tabs, tab = '', onChange }: StripProps) {
  const items = tabs.map((name) => ({ value: name, label: name }))
  const changeTab = (name: string) => name !== tab && void closeFormsAfterConfirmation('tab', () => onChange(name))
  return <ViewTabs label={title} items={items} value={tab} onChange={changeTab} />
}

type Props = ComponentProps<typeof SectionWidgetGroup> & { tab?: string }

/** Shows `widgets` in two grids: first those that belong to no tab, then those of the selected tab. */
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
