import { useQuery } from '@tanstack/react-query'
import { clearSectionChat, sectionChatHistory, setSectionChat } from '#conversations/sectionChats.ts'
import { conversationsQuery } from '#core/queries.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { Menu, MenuContent, MenuItem, MenuSeparator, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { ArrowPathIcon, ClockIcon, EditIcon } from '#locale/brivokUiIcons.ts'
import { assistantTexts } from '#locale/texts/assistant.ts'
import { useTexts } from '#locale/translate.ts'

const MAX_LISTED = 12

type Props = { storageKey: string; shown: string }

function EarlierConversations({ storageKey, shown }: Props) {
  const t = useTexts(assistantTexts)
  const { data, isError, refetch } = useQuery(conversationsQuery)
  const recent = sectionChatHistory(storageKey).flatMap((cid) => data?.find(({ id }) => id === cid) ?? [])
  return (
    <>
      {(recent.length > 0 || isError) && <MenuSeparator />}
      {recent.slice(0, MAX_LISTED).map(({ id, title, created_at }) => (
        <MenuItem
          key={id}
          aria-current={id === shown}
          onSelect={() => setSectionChat(storageKey, id)}
          className={id === shown ? 'font-semibold' : 'text-muted'}
        >
          <span className="min-w-0 flex-1 truncate">{title || t('assist.transcript')}</span>
          <span className="font-normal text-caption text-muted">
            {new Date(created_at).toLocaleDateString(undefined, { day: 'numeric', month: 'short' })}
          </span>
        </MenuItem>
      ))}
      {isError && (
        <MenuItem
          onSelect={(choice) => {
            choice.preventDefault()
            void refetch()
          }}
        >
          <ArrowPathIcon />
          {t('assist.list_failed')}
        </MenuItem>
      )}
    </>
  )
}

export function SectionConversationList(props: Props) {
  const t = useTexts(assistantTexts)
  return (
    <Menu>
      <MenuTrigger asChild>
        <IconButton label={t('assist.list')} title={t('assist.list')}>
          <ClockIcon />
        </IconButton>
      </MenuTrigger>
      <MenuContent sideOffset={8} className="w-80">
        <MenuItem onSelect={() => clearSectionChat(props.storageKey)}>
          <EditIcon />
          {t('assist.new')}
        </MenuItem>
        <EarlierConversations {...props} />
      </MenuContent>
    </Menu>
  )
}
