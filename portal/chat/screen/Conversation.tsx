/*
 * Loads one conversation and decides which screen it gets: a notice that it is not available, a
 * failure with a retry, or the conversation itself. The loading hook supplies both the data and
 * the failure, and the view is rendered only when there is no failure. An error boundary then
 * covers the view, with a transcript skeleton as its loading state.
 */
import { useNavigate } from 'react-router'
import { hasStatus } from '#core/api/errors.ts'
import { Button } from '#core/ui/Button.tsx'
import { DefaultErrorFallback, ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { EmptyState, FailedState } from '#kit/loading/ScreenState.tsx'
import { chatScreenTexts } from '#locale/texts/chatScreen.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { ConversationView } from './lazyConversationView.ts'
import { TRANSCRIPT_COLUMN, TranscriptSkeleton } from './TranscriptSkeleton.tsx'
import { useLoadConversation } from './useLoadConversation.ts'
import { useOpenCreatedSection } from './useOpenCreatedSection.ts'

const loadingView = (
  <div className="min-w-0 flex-1">
    <div className={TRANSCRIPT_COLUMN}>
      <TranscriptSkeleton />
    </div>
  </div>
)

const renderFailure = (retry: () => void, error: unknown) => (
  <div className="grid min-w-0 flex-1">
    <DefaultErrorFallback error={error} retry={retry} />
  </div>
)

/** Use the id as the `key`, so that each conversation starts with a fresh state. */
export function Conversation({ id }: { id: string }) {
  const t = useTexts(commonTexts, chatScreenTexts)
  const navigate = useNavigate()
  const { conversation, runsElsewhere, failure, retry } = useLoadConversation(id)
  useOpenCreatedSection(id, conversation)

  // Must come before the general failure, which would match these too. Retrying does not help with
  // a missing or forbidden conversation, so the user gets a way back. `replace` removes this
  // address from the history, so the browser's Back button does not return to it.
  if (hasStatus(failure, 404, 403)) {
    const back = <Button onClick={() => navigate('/', { replace: true })}>{t('c.atras')}</Button>
    return (
      <EmptyState action={back} className="flex-1 text-reading">
        {t('chat.sin_chat')}
      </EmptyState>
    )
  }
  if (failure) return <FailedState error={failure} onRetry={retry} className="flex-1 text-reading" />
  return (
    <ErrorBoundary loading={loadingView} fallback={renderFailure}>
      <ConversationView id={id} conversation={conversation} runsElsewhere={runsElsewhere} />
    </ErrorBoundary>
  )
}
