/*
 * Renders the options button of a conversation row and its menu. The menu changes nothing itself
 * but reports the choice to its parent. Sharing and deleting are reported at once, while renaming
 * is noted in a ref and reported when the menu has closed. If `mia` is 0, only deleting is
 * offered.
 */
import { memo, useRef } from 'react'
import type { ConversationSummary } from '#core/api/conversationRecords.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { Menu, MenuContent, MenuItem, MenuSeparator, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { EditIcon, EllipsisIcon, LockIcon, TrashIcon, UsersIcon } from '#locale/brivokUiIcons.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { rowClasses } from '../rowClasses.ts'

/**
 * The functions must keep their identity between renders of the row, or the memoized menu renders
 * each time as well.
 */
type Props = { c: ConversationSummary; onRename(): void; onShare(shared: boolean): void; onDelete(): void }

/** The slowest part of a row. It is memoized, because the row re-renders whenever the URL changes. */
export const ConversationMenu = memo(function ConversationMenu({ c, onRename, onShare, onDelete }: Props) {
  const t = useTexts(navTexts)
  const renameChosen = useRef(false)

  // A closing menu moves the focus, which would end the renaming at once. So the text field appears only after the menu
  // has closed.
  function afterClosing(event: Event) {
    // After another choice, or if the menu was closed without one, the focus moves as usual.
    if (!renameChosen.current) return
    // Without this reset, the next closing would start renaming again, whatever the reason for it.
    renameChosen.current = false
    // This stops the menu's own focus move, which would take the focus from the new text field.
    // TitleField ends the renaming as soon as it loses the focus.
    event.preventDefault()
    onRename()
  }

  return (
    <Menu>
      <MenuTrigger asChild>
        <IconButton
          label={`${t('nav.opciones')} ${c.title}`}
          className={`absolute inset-y-0 right-1 my-auto size-6.5 pointer-coarse:right-0.5 pointer-coarse:size-8.5 pointer-coarse:opacity-100 -outline-offset-2 ${rowClasses.revealed}`}
        >
          <EllipsisIcon />
        </IconButton>
      </MenuTrigger>
      <MenuContent align="start" onCloseAutoFocus={afterClosing}>
        {c.mia !== 0 && (
          <>
            <MenuItem
              onSelect={() => {
                renameChosen.current = true
              }}
            >
              <EditIcon />
              {t('nav.renombrar')}
            </MenuItem>
            <MenuItem onSelect={() => onShare(!c.compartida)}>
              {c.compartida ? <LockIcon /> : <UsersIcon />}
              <span>{t(c.compartida ? 'nav.privada' : 'nav.compartir')}</span>
            </MenuItem>
            <MenuSeparator />
          </>
        )}
        <MenuItem danger onSelect={onDelete}>
          <TrashIcon />
          {t('nav.eliminar')}
        </MenuItem>
      </MenuContent>
    </Menu>
  )
})
