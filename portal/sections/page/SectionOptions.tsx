/*
 * Shows the menu of a section, with one entry that saves it as a template and one that deletes it.
 * The work itself happens in the `actions` passed in, and this component only decides what is
 * offered. Users without the permission `editar_tablero` get no menu, and a section without
 * widgets cannot become a template.
 */
import { useCan } from '#core/access.ts'
import type { SectionRecord } from '#core/api/boardRecords.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { Menu, MenuContent, MenuItem, MenuSeparator, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { DuplicateIcon, EllipsisIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { useTexts } from '#locale/translate.ts'
import type { SectionActions } from './useSectionActions.ts'

export function SectionOptions({ section, actions }: { section: SectionRecord; actions: SectionActions }) {
  const t = useTexts(boardTexts)
  const can = useCan()
  if (!can('editar_tablero')) return null
  // While either action runs, both entries are disabled, so a section cannot be deleted while it
  // is being saved as a template.
  const busy = actions.saving.busy || actions.deleting.busy
  return (
    <Menu>
      <MenuTrigger asChild>
        <IconButton label={t('board.options')} title={t('board.options')}>
          <EllipsisIcon />
        </IconButton>
      </MenuTrigger>
      <MenuContent sideOffset={8}>
        {section.widgets.length > 0 && (
          <>
            <MenuItem disabled={busy} onSelect={() => actions.saveAsTemplate(section)}>
              <DuplicateIcon />
              {t('board.tpl_hint')}
            </MenuItem>
            <MenuSeparator />
          </>
        )}
        <MenuItem danger disabled={busy} onSelect={() => actions.remove(section)}>
          <TrashIcon />
          {t('board.delete_sec')}
        </MenuItem>
      </MenuContent>
    </Menu>
  )
}
