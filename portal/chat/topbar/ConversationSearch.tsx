import { type KeyboardEvent, useEffect, useMemo, useRef, useState } from 'react'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { ignoreDoubleClick } from '#base/clicks.ts'
import { useReturnFocusToOpener } from '#base/lostFocus.ts'
import { preferredScrollBehavior } from '#base/useMediaQuery.ts'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { CloseIcon, SearchIcon } from '#locale/brivokUiIcons.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { stopAutoScroll } from '#messages/scrollEvents.ts'
import { turnAnchorId } from '#messages/turns/turnAnchor.ts'
import { MIN_QUERY_LENGTH, searchMessages } from './searchMessages.ts'

function moveFocusWithArrows(event: KeyboardEvent) {
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
  if (!step) return
  event.preventDefault()
  const focusable = [...event.currentTarget.querySelectorAll<HTMLElement>('input, li button')]
  focusable[focusable.indexOf(event.target as HTMLElement) + step]?.focus()
}

type Props = { messages: ChatMessage[]; more: boolean; onClose: () => void }

export function ConversationSearch({ messages, more, onClose }: Props) {
  const t = useTexts(chatTexts, commonTexts)
  const [query, setQuery] = useState('')
  const field = useRef<HTMLInputElement>(null)
  const hits = useMemo(() => searchMessages(messages, query), [messages, query])

  useReturnFocusToOpener()
  useEffect(() => field.current?.focus(), [])

  function goToTurn(turnId: number) {
    const turn = document.getElementById(turnAnchorId(turnId))
    stopAutoScroll(turn)
    // Jump if older messages may still load, since their arrival would interrupt a smooth scroll.
    turn?.scrollIntoView({ block: 'center', behavior: more ? 'instant' : preferredScrollBehavior() })
    // Focus the first button of the turn. If the user still holds Enter down, the key must not press that button.
    ignoreDoubleClick()
    turn?.querySelector('button')?.focus({ preventScroll: true })
    onClose()
  }

  return (
    <search
      data-conversation=""
      onKeyDown={(event) => {
        moveFocusWithArrows(event)
        if (event.key !== 'Escape') return
        // Keep Escape from also closing the panel beside the chat.
        event.preventDefault()
        onClose()
      }}
      className="absolute inset-x-3 top-16 z-drawer mx-auto max-w-140 animate-pop-in rounded-card bg-surface shadow-float"
    >
      <div className="flex h-12 items-center gap-2.5 border-b pr-2 pl-4">
        <SearchIcon className="text-muted" />
        <input
          ref={field}
          value={query}
          onChange={(event) => setQuery(event.target.value)}
          onKeyDown={(event) => {
            if (event.key !== 'Enter' || event.nativeEvent.isComposing || !hits[0]) return
            event.preventDefault()
            goToTurn(hits[0].turnId)
          }}
          placeholder={t('find.field')}
          aria-label={t('find.field')}
          className="h-full min-w-0 flex-1 text-reading outline-none"
        />
        <IconButton label={t('c.cerrar')} onClick={onClose}>
          <CloseIcon />
        </IconButton>
      </div>
      {hits.length ? (
        <ul className="max-h-[min(50vh,420px)] overflow-y-auto p-1.5">
          {hits.map(({ turnId, turno, role, snippet }, index) => (
            <li key={index}>
              <button
                type="button"
                onClick={() => goToTurn(turnId)}
                className="-outline-offset-2 w-full rounded-control px-2.5 py-2 text-left transition-colors hover:bg-hover"
              >
                <span className="text-caption text-muted">{t(`find.hit_${role}`, { n: turno })}</span>
                <span className="wrap-anywhere mt-0.5 line-clamp-2 text-compact">{snippet}</span>
              </button>
            </li>
          ))}
        </ul>
      ) : (
        <p role="status" className="px-4 py-3.5 text-compact text-muted">
          <span ref={announceToScreenReaders}>
            {t(query.trim().length < MIN_QUERY_LENGTH ? 'find.too_short' : 'find.none')}
          </span>
        </p>
      )}
      {more && <p className="border-t px-4 py-2.5 text-caption text-muted">{t('find.loaded_only')}</p>}
    </search>
  )
}
