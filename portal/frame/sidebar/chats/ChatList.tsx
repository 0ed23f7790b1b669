/*
 * Renders the chats part of the sidebar: a heading, a link that starts a new chat, a search box
 * and the conversations. The conversations come from a shared query and are filtered by title in
 * the browser, so typing in the search box sends no request. The loading, error and empty messages
 * depend on the state of that query. The list below them is rendered in every state and simply
 * gets an empty array while there is no data.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { NavLink } from 'react-router'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { createSearchMatcher } from '#base/text.ts'
import { NEW_CHAT } from '#core/drafts.ts'
import { conversationsQuery } from '#core/queries.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { ChevronLeftIcon, EditIcon } from '#locale/brivokUiIcons.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { ConversationGroups } from './ConversationGroups.tsx'
import { useOpenChat } from './useOpenChat.ts'

type Props = { onCollapse?(): void; onNavigate?(): void; mobile?: boolean }

export function ChatList({ onCollapse, onNavigate, mobile = false }: Props) {
  const t = useTexts(navTexts)
  const conversations = useQuery(conversationsQuery)
  const [search, setSearch] = useState('')
  // NEW_CHAT takes the place that a conversation's id has in the rows, so the focus goes to the
  // composer under that draft id.
  const openNewChat = useOpenChat(NEW_CHAT, onNavigate)
  // A search of only spaces counts as no search, so an empty list then says that there are no
  // chats, not that nothing was found. The trimmed text is also the key of the list below: each
  // new text remounts it, which resets its scroll state and the row it keeps rendered.
  const searchText = search.trim()
  const isMatch = createSearchMatcher(searchText)
  // This is also empty before the first response, so the empty message must check `isSuccess` as
  // well.
  const found = conversations.data?.filter(({ title }) => isMatch(title)) ?? []

  return (
    <section aria-label={t('nav.conversations')} className="flex min-h-0 flex-1 flex-col">
      <div className="grid gap-1 pr-3 pb-1.5 pl-1">
        <div className="mb-1.5 flex h-8 items-center justify-between pl-2.5">
          <h2 className="font-bold">{t('nav.conversations')}</h2>
          {!mobile && (
            <IconButton label={t('nav.hide_chats')} title={t('nav.hide_chats')} onClick={onCollapse}>
              <ChevronLeftIcon />
            </IconButton>
          )}
        </div>
        <NavLink
          to="/"
          end
          onClick={openNewChat}
          className="flex h-9 items-center gap-2.5 rounded-control px-2.5 font-semibold transition-colors hover:bg-hover max-md:h-11"
        >
          <EditIcon />
          {t('nav.nueva')}
        </NavLink>
        <SearchBox
          label={t('nav.buscar')}
          value={search}
          onChange={setSearch}
          className="not-focus-within:border-transparent not-focus-within:bg-ink/4 max-md:h-9 max-md:rounded-control"
        />
      </div>
      {conversations.isPending && (
        <p role="status" className="px-3.5 pt-3.5 text-compact text-muted">
          {t('nav.loading_chats')}
        </p>
      )}
      {conversations.isError && (
        <FailedState
          message={t('nav.failed_chats')}
          retryLabel={t('nav.retry_chats')}
          onRetry={conversations.refetch}
          className="min-h-0 shrink-0"
        />
      )}
      {conversations.isSuccess && !found.length && (
        <p role="status" className="px-3.5 pt-3.5 text-compact text-muted">
          <span ref={announceToScreenReaders}>{t(searchText ? 'nav.sin_resultados' : 'nav.sin_chats')}</span>
        </p>
      )}
      <ConversationGroups key={searchText} conversations={found} rowHeight={mobile ? 44 : 34} onNavigate={onNavigate} />
    </section>
  )
}
