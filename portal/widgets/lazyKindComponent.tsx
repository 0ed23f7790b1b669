import type { ComponentProps, ComponentType, ReactNode } from 'react'
import type { SectionFilters, WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetPayload, WidgetPoint } from '#core/api/widgetRecords.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { EmptyWidgetNotice } from './notices.tsx'

export type WidgetBodyProps = {
  /** The widget. */
  w: WidgetRecord
  /** The widget's data. An empty object if the widget fetches its data itself. */
  d: WidgetPayload
  asTable?: boolean
  preview?: boolean
  /** The filters with which `d` was fetched. If the user has chosen another month, they include `mes`. */
  filtros?: SectionFilters
  /** Called when the user chooses another month. Undefined in previews. */
  onMes?: (month: string) => void
  /** Called when the user clicks a point, to show its records. Undefined in previews. */
  onPick?: (point: WidgetPoint) => void
}

export type KindComponent = (props: WidgetBodyProps) => ReactNode

// biome-ignore lint/suspicious/noExplicitAny: React itself uses this type for "any component"
type Exports<Name extends string> = Record<Name, ComponentType<any>>

/**
 * Returns a component that loads its code when the first widget of that kind renders.
 *
 * `convertProps` converts the general props to those of the loaded component. If data is missing, `convertProps`
 * returns nothing, and the empty notice shows.
 */
export function lazyKindComponent<Name extends string, Module extends Exports<Name>>(
  load: () => Promise<Module>,
  name: Name,
  convertProps: (body: WidgetBodyProps) => NoInfer<ComponentProps<Module[Name]>> | undefined | null | false,
): KindComponent {
  const Renderer = lazyComponent(load, name) as ComponentType<object>
  return (body) => {
    const props = convertProps(body)
    return props ? <Renderer {...props} /> : <EmptyWidgetNotice />
  }
}
