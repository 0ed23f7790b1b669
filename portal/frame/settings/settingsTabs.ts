import type { Permission } from '#core/api/sessionRecords.ts'
import * as icons from '#locale/brivokUiIcons.ts'
import { SETTINGS_PANES } from '#settings/panes.ts'

const SETTINGS_GROUPS = [
  {
    label: 'set.grupo_cuenta',
    tabs: [
      { id: 'cuenta', label: 'set.cuenta', Icon: icons.AccountIcon },
      { id: 'apariencia', label: 'set.apariencia', Icon: icons.SwatchIcon },
    ],
  },
  {
    label: 'set.grupo_datos',
    tabs: [
      { id: 'conexiones', label: 'set.conexiones', Icon: icons.ConnectionIcon },
      { id: 'solicitudes', label: 'set.pedidos', Icon: icons.InboxIcon },
      { id: 'ejecuciones', label: 'set.tareas', Icon: icons.PlayIcon },
      { id: 'documentos', label: 'set.documentos', Icon: icons.DocumentStackIcon, permission: 'ver_documentos' },
      { id: 'comercios', label: 'set.comercios', Icon: icons.StoreIcon },
    ],
  },
  {
    label: 'set.grupo_asistente',
    tabs: [
      { id: 'conocimientos', label: 'set.conocimientos', Icon: icons.BookOpenIcon },
      { id: 'memoria', label: 'set.memoria', Icon: icons.MemoryIcon },
      { id: 'computadora', label: 'set.computadora', Icon: icons.ComputerIcon },
    ],
  },
  { label: 'set.grupo_comunicacion', tabs: [{ id: 'avisos', label: 'set.avisos', Icon: icons.NotificationsIcon }] },
] as const

/** Returns the groups with the tabs that this user may open. */
export function getPermittedSettingsGroups(can: (permission: Permission) => boolean) {
  return SETTINGS_GROUPS.map(({ label, tabs }) => ({
    label,
    tabs: tabs
      .filter((tab) => !('permission' in tab) || can(tab.permission))
      .map((tab) => ({ ...tab, Pane: SETTINGS_PANES[tab.id] })),
  }))
}

export type SettingsGroups = ReturnType<typeof getPermittedSettingsGroups>
