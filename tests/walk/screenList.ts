import type { SectionRecord } from '#core/api/boardRecords.ts'
import { SIGNED_IN_PATHS } from '#core/routePaths.ts'
import { getPermittedSettingsGroups } from '#frame/settings/settingsTabs.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { textsIn } from '#locale/translate.ts'

export type ScreenToVisit = {
  name: string
  address: string
  /** The label of the settings tab to open there. */
  pane?: string
}

function sectionAddresses({ id, widgets }: SectionRecord): string[] {
  const address = `/s/${encodeURIComponent(id)}`
  const tabs = [...new Set(widgets.flatMap(({ pestana }) => pestana || []))]
  return tabs.length ? tabs.map((vista) => `${address}?vista=${encodeURIComponent(vista)}`) : [address]
}

export function listRouteScreens(board: SectionRecord[], routes: readonly string[] = SIGNED_IN_PATHS): ScreenToVisit[] {
  const withRecords: Record<string, string[]> = {
    '/c/:id': ['/c/proveedores'],
    '/s/:id': board.flatMap(sectionAddresses),
  }
  return routes
    .flatMap((route) => withRecords[route] ?? route)
    .map((address) => ({ name: decodeURIComponent(address), address }))
}

export function listSettingsScreens(): ScreenToVisit[] {
  const t = textsIn('es', settingsTexts)
  return getPermittedSettingsGroups(() => true)
    .flatMap(({ tabs }) => tabs)
    .map(({ id, label }) => ({ name: `settings/${id}`, address: '/', pane: t(label) }))
}
