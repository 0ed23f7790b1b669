import type { ComponentProps, ComponentType, ReactNode } from 'react'
import type { SectionFilters, WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetPayload, WidgetPoint } from '#core/api/widgetRecords.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { EmptyWidgetNotice } from './notices.tsx'

export type WidgetBodyProps = {
  widget: WidgetRecord
  /** Empty where the card asks for no data. */
  payload: WidgetPayload
  asTable?: boolean
  preview?: boolean
  /** The very filters with which `d` was fetched, with `mes` once the user has turned to another month. */
  filtros?: SectionFilters
  /** Absent in previews, as is `onPick`. */
  onMes?: (month: string) => void
  onPick?: (point: WidgetPoint) => void
}

export type KindComponent = (props: WidgetBodyProps) => ReactNode

// biome-ignore lint/suspicious/noExplicitAny: the bound that React itself puts on "any component"
type Exports<Name extends string> = Record<Name, ComponentType<any>>

/**
 * A kind whose component is fetched with its first widget. `propsOf` says what the component is given; where it answers
 * with nothing, because the payload lacks what is needed, the empty notice shows.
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
