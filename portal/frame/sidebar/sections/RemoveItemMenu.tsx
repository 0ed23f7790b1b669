/*
 * Gives a sidebar item its options menu, which takes a module out of the menu or deletes a
 * section, after a confirmation in both cases. The outer component holds the router, cache and
 * permission hooks and renders often, while the memoized inner one draws the menu. A ref connects
 * them: the inner one gets a function that never changes, and this calls the newest version of the
 * action. Errors from either action end up in `onError`.
 */
import { useQueryClient } from '@tanstack/react-query'
import { memo, useCallback, useEffect, useRef } from 'react'
import { useMatch, useNavigate } from 'react-router'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { runUserAction } from '#core/api/write.ts'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { Menu, MenuContent, MenuItem, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { useMenuModules } from '#kit/menuModules.ts'
import { confirmSectionDeletion } from '#kit/sections/confirmSectionDeletion.ts'
import { EllipsisIcon, MinusIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { rowClasses } from '../rowClasses.ts'
import type { SidebarItem } from './sidebarItems.ts'

type Props = { item: SidebarItem; compact: boolean; onNavigate?(): void; onError(error: unknown): void }

const CORNER_BUTTON = `absolute -top-0.5 -right-2.5 size-5 rounded-full bg-surface shadow-card not-disabled:hover:bg-soft pointer-coarse:group-has-aria-[current=page]:opacity-100 [&_svg]:size-3.5 ${rowClasses.revealed}`
const ROW_BUTTON = 'absolute top-0.5 right-10.5 size-10 -outline-offset-2'

/**
 * The inner menu gets single values, not the item object, so a new object with the same content
 * does not make it render again.
 */
type ItemMenuProps = Pick<SidebarItem, 'kind' | 'titulo'> & { compact: boolean; onRemove(): void }

/**
 * The visible part of the menu. It is memoized, so that the menus of all rows do not re-render whenever the URL
 * changes. `onRemove` must therefore be a stable function.
 */
const ItemMenu = memo(function ItemMenu({ kind, titulo, compact, onRemove }: ItemMenuProps) {
  const t = useTexts(navTexts)
  return (
    <Menu>
      <MenuTrigger asChild>
        <IconButton label={`${t('nav.opciones')} ${titulo}`} className={compact ? CORNER_BUTTON : ROW_BUTTON}>
          <EllipsisIcon />
        </IconButton>
      </MenuTrigger>
      <MenuContent side={compact ? 'right' : 'bottom'} align={compact ? 'start' : 'end'}>
        {kind === 'module' ? (
          <MenuItem onSelect={onRemove}>
            <MinusIcon />
            {t('nav.quitar_menu')}
          </MenuItem>
        ) : (
          <MenuItem danger onSelect={onRemove}>
            <TrashIcon />
            {t('nav.eliminar_seccion')}
          </MenuItem>
        )}
      </MenuContent>
    </Menu>
  )
})

/** The menu of a row. It removes a module from the sidebar, or deletes a section. */
export function RemoveItemMenu({ item: { kind, id, titulo }, compact, onNavigate, onError }: Props) {
  const t = useTexts(navTexts)
  const can = useCan()
  const cache = useQueryClient()
  const navigate = useNavigate()
  const { quitar } = useMenuModules()
  // Only sections live under this path, so this matters for deleting and not for removing a
  // module.
  const isOpen = useMatch('/s/:id')?.params.id === id

  async function removeModule() {
    const message = `${t('nav.quitar_menu_q')} “${titulo}” ${t('nav.quitar_menu_end')}`
    // Awaiting `quitar` lets its failure reject this function too, so that it reaches `onError`.
    if (await confirmDialog({ message, danger: true, language: t.language })) await quitar(id)
  }

  async function deleteSection() {
    if (!(await confirmSectionDeletion(titulo))) return
    // The board is refetched after a failure too, and nothing waits for it. `finally` passes the
    // error on, so a failed deletion skips the navigation below.
    await runUserAction(() => apiClient.deleteSection(id)).finally(() => void refetchAfterWrite(cache, ['board']))
    // If another page is open, the user stays there and `onNavigate` is not called.
    if (!isOpen) return
    void navigate('/', { replace: true })
    onNavigate?.()
  }

  // Holds the action of the latest render. The empty function is only there until the first effect
  // has run.
  const latest = useRef(() => {})
  // There is no dependency list on purpose: the action uses props, texts and `isOpen`, so it must
  // be replaced after each render.
  useEffect(() => {
    // Both functions are async, so even an error thrown directly inside them becomes a rejection
    // that `catch` receives.
    latest.current = () => void (kind === 'module' ? removeModule() : deleteSection()).catch(onError)
  })
  // The ref is read at the time of the call. Passing `latest.current` itself would freeze the
  // function of one render.
  const remove = useCallback(() => latest.current(), [])

  // Deleting a section needs this permission, whereas a module can be removed without it. The
  // check stands below the hooks, which must run in every render.
  if (kind === 'section' && !can('editar_tablero')) return null
  return <ItemMenu kind={kind} titulo={titulo} compact={compact} onRemove={remove} />
}
