import { useQueryClient } from '@tanstack/react-query'
import { useMatch, useNavigate } from 'react-router'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { boardQuery } from '#core/queries.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { Menu, MenuContent, MenuItem, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { useMenuModules } from '#kit/menuModules.ts'
import { EllipsisIcon, MinusIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { rowClasses } from '../rowClasses.ts'
import type { RailItem } from './railItems.ts'

type Props = { item: RailItem; compact: boolean; onNavigate?(): void; onError(error: unknown): void }

const CORNER_BUTTON = `absolute -top-0.5 -right-2.5 size-5 rounded-full bg-surface shadow-card not-disabled:hover:bg-soft pointer-coarse:group-has-aria-[current=page]:opacity-100 [&_svg]:size-3.5 ${rowClasses.revealed}`
const ROW_BUTTON = 'absolute top-0.5 right-10.5 size-10 -outline-offset-2'

/** A row's menu: takes a module out of the menu, or deletes a section. */
export function RemoveItemMenu({ item: { kind, id, titulo }, compact, onNavigate, onError }: Props) {
  const t = useTexts(navTexts)
  const can = useCan()
  const cache = useQueryClient()
  const navigate = useNavigate()
  const { quitar } = useMenuModules()
  const isOpen = useMatch('/s/:id')?.params.id === id
  if (kind === 'section' && !can('editar_tablero')) return null

  async function removeModule() {
    const message = `${t('nav.quitar_menu_q')} “${titulo}” ${t('nav.quitar_menu_end')}`
    if (await confirmDialog({ message, confirm: t('nav.quitar_menu'), danger: true })) await quitar(id)
  }

  async function deleteSection() {
    const message = t('nav.eliminar_seccion_pregunta', { titulo })
    if (!(await confirmDialog({ message, confirm: t('nav.eliminar'), danger: true }))) return
    await apiClient.deleteSection(id)
    void cache.invalidateQueries({ queryKey: boardQuery.queryKey })
    if (!isOpen) return
    void navigate('/', { replace: true })
    onNavigate?.()
  }

  return (
    <Menu>
      <MenuTrigger asChild>
        <IconButton label={`${t('nav.opciones')} ${titulo}`} className={compact ? CORNER_BUTTON : ROW_BUTTON}>
          <EllipsisIcon />
        </IconButton>
      </MenuTrigger>
      <MenuContent side={compact ? 'right' : 'bottom'} align={compact ? 'start' : 'end'}>
        {kind === 'module' ? (
          <MenuItem onSelect={() => removeModule().catch(onError)}>
            <MinusIcon />
            {t('nav.quitar_menu')}
          </MenuItem>
        ) : (
          <MenuItem danger onSelect={() => deleteSection().catch(onError)}>
            <TrashIcon />
            {t('nav.eliminar_seccion')}
          </MenuItem>
        )}
      </MenuContent>
    </Menu>
  )
}
