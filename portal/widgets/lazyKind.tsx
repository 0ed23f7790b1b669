import type { ComponentProps, ComponentType, ReactNode } from 'react'
import type { SectionFilters, WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetPayload, WidgetPoint } from '#core/api/widgetRecords.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { EmptyWidgetNotice } from './notices.tsx'

export type WidgetBodyProps = {
  /** The widget. */
  w: WidgetRecord
  /** The widget's data. Empty if the card requests none. */
  d: WidgetPayload
  asTable?: boolean
  preview?: boolean
  /** The filters with which `d` was fetched. If the user has chosen another month, they include `mes`. */
  filtros?: SectionFilters
  /** Called when the user chooses another month. Undefined in previews, like `onPick`. */
  onMes?: (month: string) => void
  onPick?: (point: WidgetPoint) => void
}

export type KindComponent = (props: WidgetBodyProps) => ReactNode

// biome-ignore lint/suspicious/noExplicitAny: React itself uses this type for "any component"
type Exports<Name extends string> = Record<Name, ComponentType<any>>

/**
 * Loads the component of a kind with its first widget. `propsOf` returns the props of the component, or nothing if the
 * payload lacks the needed data: then the empty notice shows.
 */
export function lazyKind<Name extends string, Module extends Exports<Name>>(
  load: () => Promise<Module>,
  name: Name,
  propsOf: (body: WidgetBodyProps) => NoInfer<ComponentProps<Module[Name]>> | undefined | null | false,
): KindComponent {
  const Renderer = lazyComponent(load, name) as ComponentType<object>
  return (body) => {
    const props = propsOf(body)
    return props ? <Renderer {...props} /> : <EmptyWidgetNotice />
  }
}
