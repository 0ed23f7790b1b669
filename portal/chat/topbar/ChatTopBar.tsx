import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useParams } from 'react-router'
import { useConversation, useConversationStatus } from '#conversations/conversationStore.ts'
import { conversationsQuery } from '#core/queries.ts'
import { infoQuery } from '#core/session.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { PageHeading } from '#core/ui/PageHeading.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { TopBar } from '#kit/topbar/TopBar.tsx'
import { SearchIcon, TestModeIcon } from '#locale/brivokUiIcons.ts'
import { chatScreenTexts } from '#locale/texts/chatScreen.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { StudioToggle } from '../studio/Studio.tsx'
import { PanelToggles } from './PanelToggles.tsx'
import { useSearchVisibility } from './useSearchVisibility.ts'

const ConversationSearch = lazyComponent(() => import('./ConversationSearch.tsx'), 'ConversationSearch')

/** Subscribes to the messages here, so that the top bar does not re-render with each piece of an answer. */
function SearchOfConversation({ id, onClose }: { id: string; onClose: () => void }) {
  const { messages, more } = useConversation(id)
  return <ConversationSearch messages={messages} more={more} onClose={onClose} />
}

export function ChatTopBar() {
  const t = useTexts(navTexts, chatScreenTexts)
  const { id } = useParams()
  const listedTitle = useQuery(conversationsQuery).data?.find((entry) => entry.id === id)?.title
  const { streaming, title: announcedTitle } = useConversationStatus(id ?? '')
  const title = listedTitle || announcedTitle || t('nav.nueva')
  const testMode = useQuery(infoQuery).data?.testMode
  const [searching, setSearching] = useSearchVisibility(id)
  // Preload the search, since the user types as soon as it opens. A new chat has nothing to search.
  useEffect(() => {
    if (id) void ConversationSearch.preload()
  }, [id])

  const actions = (
    <>
      {id && <StudioToggle conversationId={id} streaming={streaming} />}
      {id && (
        <IconButton
          label={t('find.toggle')}
          title={t('find.toggle')}
          aria-pressed={searching}
          onClick={() => setSearching(!searching)}
        >
          <SearchIcon />
        </IconButton>
      )}
      <PanelToggles conversationId={id} />
    </>
  )
  return (
    <div className="relative">
      <TopBar actions={actions}>
        <PageHeading title={title} className="truncate font-semibold">
          {title}
        </PageHeading>
        {testMode && (
          <Pill tone="warn">
            <TestModeIcon className="size-3.5" />
            {t('chat.test_mode')}
          </Pill>
        )}
      </TopBar>
      {id && searching && (
        <ErrorBoundary>
          <SearchOfConversation id={id} onClose={() => setSearching(false)} />
        </ErrorBoundary>
      )}
    </div>
  )
}
