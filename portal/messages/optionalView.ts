import type { ComponentType } from 'react'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'

const FILES = import.meta.glob<Record<string, ComponentType<never>>>([
  './*/**/*{Card,Guide,Approval}.tsx',
  '!./cards/SummaryCard.tsx',
])

/**
 * The component that the file of this name exports under the same name, fetched when it is first drawn. Where the
 * portal has no such file, `standIn` takes its place. Nothing checks that the file takes these properties.
 */
export function optionalView<Props>(name: string, standIn: ComponentType<Props>): ComponentType<Props> {
  const load = Object.entries(FILES).find(([file]) => file.endsWith(`/${name}.tsx`))?.[1]
  return load ? (lazyComponent(load, name) as ComponentType<never> as ComponentType<Props>) : standIn
}
