/*
 * Turns the enabled modules and the board's sections into one common item type, so that the list
 * can mix and sort them.
 */
import type { SectionRecord } from '#core/api/boardRecords.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import { MENU_MODULE_LIST } from '#kit/menuModules.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { sectionIcon } from '#locale/sectionIcons.ts'

/** `key` is the item's name in the saved order. */
export type SidebarItem = {
  /**
   * The prefix in `key` keeps a module and a section with the same `id` apart.
   */
  kind: 'module' | 'section'
  id: string
  key: string
  titulo: string
  to: string
  Icon: Icon
}

export function createModuleItems(enabledIds: string[], can: (permission: Permission) => boolean): SidebarItem[] {
  // The sequence is that of `MENU_MODULE_LIST`, not of `enabledIds`.
  return MENU_MODULE_LIST.filter(({ id, permission }) => enabledIds.includes(id) && can(permission)).map(
    ({ id, titulo, to, Icon }) => ({ kind: 'module', id, key: `m:${id}`, titulo, to, Icon }),
  )
}

export function createSectionItems(board: SectionRecord[]): SidebarItem[] {
  return board
    .filter(({ canvas }) => !canvas)
    .map(({ id, titulo, icono }) => ({
      kind: 'section',
      id,
      key: `s:${id}`,
      titulo,
      to: `/s/${encodeURIComponent(id)}`,
      Icon: sectionIcon(icono),
    }))
}
