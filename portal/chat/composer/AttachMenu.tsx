import { useRef } from 'react'
import { IconButton } from '#core/ui/Button.tsx'
import { Menu, MenuContent, MenuItem, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { MentionIcon, PaperClipIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'
import { MENU_ABOVE } from './toolStyles.ts'

const SIDE_NOTE_STYLE = 'ml-auto pl-6 text-caption text-muted'

export function AttachMenu({ onAttach, onMention }: { onAttach: () => void; onMention: () => void }) {
  const t = useTexts(composerTexts)
  const mentionChosen = useRef(false)

  // Start the mention only after the menu has closed, because the closing menu moves the focus to its button.
  function onClosed(event: Event) {
    if (!mentionChosen.current) return
    mentionChosen.current = false
    event.preventDefault()
    onMention()
  }

  return (
    <Menu>
      <MenuTrigger asChild>
        <IconButton
          label={t('composer.attach_mention')}
          title={t('composer.attach_mention_title')}
          className="rounded-full"
        >
          <PlusIcon />
        </IconButton>
      </MenuTrigger>
      <MenuContent {...MENU_ABOVE} onCloseAutoFocus={onClosed}>
        <MenuItem onSelect={() => onAttach()}>
          <PaperClipIcon />
          {t('composer.attach')}
          <span className={SIDE_NOTE_STYLE}>{t('composer.formats')}</span>
        </MenuItem>
        <MenuItem
          onSelect={() => {
            mentionChosen.current = true
          }}
        >
          <MentionIcon />
          {t('composer.mention')}
          <span className={SIDE_NOTE_STYLE}>@</span>
        </MenuItem>
      </MenuContent>
    </Menu>
  )
}
