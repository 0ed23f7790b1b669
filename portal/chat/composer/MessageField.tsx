import type { ClipboardEvent, KeyboardEvent } from 'react'
import { doesEnterInsertNewLine } from '#base/typing.ts'
import { classNames } from '#core/ui/classNames.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'
import { getMentionOptionId, MENTION_LIST_ID } from './MentionList.tsx'
import type { DraftText } from './useDraftText.ts'
import { isUnshiftedKey, type Mentions } from './useMentions.ts'

type Props = {
  draft: DraftText
  mentions: Mentions
  listening: boolean
  hero?: boolean
  placeholder?: string
  onPaste: (event: ClipboardEvent) => void
  onEnter: () => void
  onEscape?: () => void
}

export function MessageField(props: Props) {
  const { draft, mentions, listening, hero, placeholder, onPaste, onEnter, onEscape } = props
  const t = useTexts(composerTexts)

  function onKeyDown(event: KeyboardEvent) {
    mentions.onKeyDown(event)
    if (event.defaultPrevented) return
    if (event.key === 'Enter' && isUnshiftedKey(event) && !doesEnterInsertNewLine()) onEnter()
    else if (event.key === 'Escape' && onEscape) onEscape()
    else return
    event.preventDefault()
  }

  return (
    <textarea
      ref={draft.area}
      value={draft.text}
      rows={hero ? 3 : 1}
      placeholder={listening ? t('composer.listening') : (placeholder ?? t('composer.ask'))}
      aria-label={placeholder ?? t('composer.message')}
      role="combobox"
      aria-autocomplete="list"
      aria-controls={MENTION_LIST_ID}
      aria-expanded={mentions.open}
      aria-activedescendant={mentions.matches.length ? getMentionOptionId(mentions.highlighted) : undefined}
      onChange={({ target }) => {
        draft.edit(target.value)
        mentions.onEdit(target.selectionStart)
      }}
      onSelect={({ currentTarget }) => mentions.setCaret(currentTarget.selectionStart)}
      // Close the mention list when the text area loses the focus.
      onBlur={() => mentions.setCaret(0)}
      onKeyDown={onKeyDown}
      onPaste={onPaste}
      onScroll={draft.markSeen}
      className={classNames(
        'field-sizing-content block max-h-60 in-data-resting:min-w-0 w-full in-data-resting:order-1 in-data-resting:flex-1 resize-none in-data-resting:mask-r-from-90% in-data-resting:placeholder:whitespace-nowrap in-data-resting:overflow-x-hidden px-2 text-reading leading-6 outline-none',
        hero && 'min-h-24',
      )}
    />
  )
}
