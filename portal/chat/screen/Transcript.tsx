import type { ConversationState } from '#conversations/messageTypes.ts'
import { LockIcon } from '#locale/brivokUiIcons.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { useTexts } from '#locale/translate.ts'
import { MessageList } from '#messages/MessageList.tsx'
import { RecapCard } from './RecapCard.tsx'
import { TranscriptSkeleton } from './TranscriptSkeleton.tsx'

type Props = { id: string; conversation: ConversationState; onChoose: (text: string) => Promise<void> }

export function Transcript({ id, conversation, onChoose }: Props) {
  const t = useTexts(chatTexts)
  const { messages, loaded, streaming, ocultos, more } = conversation
  if (!loaded) return <TranscriptSkeleton />
  return (
    <>
      {Boolean(ocultos) && !more && (
        <p className="mb-6 flex justify-center gap-2 text-muted text-note">
          <LockIcon />
          {t('screen.hidden_part')}
        </p>
      )}
      <MessageList conversationId={id} messages={messages} streaming={streaming} onChoose={onChoose} />
      <RecapCard conversationId={id} streaming={streaming} lastMessageId={messages.at(-1)?.id} />
    </>
  )
}
