/*
 * Maps each settings tab id to the component that renders its pane. The modules are imported
 * inside callbacks, so listing a pane here does not load its code.
 */
import type { ComponentType } from 'react'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import type { SettingsTabId } from '#kit/navStore.ts'

/**
 * The `Record` type requires an entry for every `SettingsTabId`, so a new id does not compile
 * until it has a pane here. The second argument is the name of the export to take from the module.
 */
export const SETTINGS_PANES: Record<SettingsTabId, ComponentType> = {
  cuenta: lazyComponent(() => import('./account/AccountTab.tsx'), 'AccountTab'),
  apariencia: lazyComponent(() => import('./appearance/AppearanceTab.tsx'), 'AppearanceTab'),
  conexiones: lazyComponent(() => import('./connections/ConnectionsTab.tsx'), 'ConnectionsTab'),
  solicitudes: lazyComponent(() => import('./requests/RequestsTab.tsx'), 'RequestsTab'),
  ejecuciones: lazyComponent(() => import('./jobs/JobsPage.tsx'), 'JobsPage'),
  documentos: lazyComponent(() => import('./documents/DocumentsTab.tsx'), 'DocumentsTab'),
  comercios: lazyComponent(() => import('./names/NamesTab.tsx'), 'NamesTab'),
  conocimientos: lazyComponent(() => import('./knowledge/KnowledgeTab.tsx'), 'KnowledgeTab'),
  memoria: lazyComponent(() => import('./memory/MemoryTab.tsx'), 'MemoryTab'),
  computadora: lazyComponent(() => import('./computer/ComputerAccess.tsx'), 'ComputerAccess'),
  avisos: lazyComponent(() => import('./channels/ChannelsTab.tsx'), 'ChannelsTab'),
}
