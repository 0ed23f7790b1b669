import type { ComponentType } from 'react'
import { lazyComponent } from '#kit/lazyComponent.tsx'

const FILES = import.meta.glob<Record<string, ComponentType<never>>>(
  '../{chat,messages}/**/{ArtifactPanel,WorkspacePanel,ConversationFilesPanel,TaskWorkspace}.tsx',
)

/** The component that the file of this name exports, fetched when it is first drawn; nothing without such a file. */
export function slot<Props = object>(name: string): ComponentType<Props> | undefined {
  const load = Object.entries(FILES).find(([file]) => file.endsWith(`/${name}.tsx`))?.[1]
  return load && (lazyComponent(load, name) as ComponentType<Props>)
}
