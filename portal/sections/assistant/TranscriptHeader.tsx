import { Link } from 'react-router'
import { clearSectionChat } from '#conversations/sectionChats.ts'
import { buttonVariants, IconButton } from '#core/ui/Button.tsx'
import { ChatBubbleOvalLeftIcon, CloseIcon, EditIcon, ExpandIcon, OpenExternalIcon } from '#locale/brivokUiIcons.ts'
import { assistantTexts } from '#locale/texts/assistant.ts'
import { newsTexts } from '#locale/texts/news.ts'
import { useTexts } from '#locale/translate.ts'
import { SectionConversationList } from './SectionConversationList.tsx'
import type { AssistedScreen } from './screenMessages.ts'

type Props = {
  cid: string
  screen: AssistedScreen
  streaming: boolean
  expanded: boolean
  onResize: () => void
  onClose: () => void
}

/**
 * Focuses the button when the transcript opens, unless the user is typing in the composer. The transcript also opens
 * when a message starts a new conversation.
 */
function focusUnlessTyping(button: HTMLButtonElement | null) {
  if (!(document.activeElement instanceof HTMLTextAreaElement)) button?.focus({ preventScroll: true })
}

export function TranscriptHeader({ cid, screen, streaming, expanded, onResize, onClose }: Props) {
  const t = useTexts(assistantTexts, newsTexts)
  const labelProps = (label: string) => ({ label, title: label })
  return (
    <div className="flex shrink-0 items-center gap-0.5 border-b py-2 pr-2 pl-4">
      <span className="relative mr-2 grid size-8 shrink-0 place-items-center rounded-full bg-accent-soft text-accent max-sm:hidden">
        <ChatBubbleOvalLeftIcon />
        {streaming && (
          <span className="absolute right-0 bottom-0 size-2 animate-pulse rounded-full bg-ok ring-2 ring-surface" />
        )}
      </span>
      <div className="min-w-0 flex-1">
        <h2 className="truncate font-semibold text-card">{t('assist.transcript')}</h2>
        <p className="truncate text-caption text-muted">{screen.titulo}</p>
      </div>
      <IconButton {...labelProps(t('assist.new'))} onClick={() => clearSectionChat(screen.storageKey)}>
        <EditIcon />
      </IconButton>
      <SectionConversationList storageKey={screen.storageKey} shown={cid} />
      <IconButton
        {...labelProps(t(expanded ? 'assist.normal_size' : 'assist.expand'))}
        aria-pressed={expanded}
        onClick={onResize}
      >
        <ExpandIcon />
      </IconButton>
      <Link
        to={`/c/${encodeURIComponent(cid)}`}
        aria-label={t('assist.open_chat')}
        title={t('assist.open_chat')}
        className={buttonVariants({
          variant: 'ghost',
          size: 'icon',
          className: 'text-muted hover:text-ink [&_svg]:size-4.5',
        })}
      >
        <OpenExternalIcon />
      </Link>
      <IconButton {...labelProps(t('news.cerrar'))} ref={focusUnlessTyping} onClick={onClose}>
        <CloseIcon />
      </IconButton>
    </div>
  )
}
