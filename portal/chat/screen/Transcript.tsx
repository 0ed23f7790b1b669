import type { ConversationState } from '#conversations/messageTypes.ts'
import { Bone, Skeleton } from '#kit/loading/skeletonShapes.tsx'
import { LockIcon } from '#locale/brivokUiIcons.ts'
import { chatScreenTexts } from '#locale/texts/chatScreen.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { MessageList } from '#messages/MessageList.tsx'
import { RecapCard } from './RecapCard.tsx'

function TurnShape() {
  return (
    <div className="grid gap-3.5">
      <Bone className="mb-3 h-11.5 w-2/5 justify-self-end rounded-[20px] rounded-br-md bg-soft" />
      <Bone className="mb-2 w-36" />
      <Bone className="w-4/5" />
      <Bone className="w-2/3" />
      <Bone className="w-2/5" />
    </div>
  )
}

type Props = { id: string; conversation: ConversationState; onChoose: (text: string) => Promise<void> }

export function Transcript({ id, conversation, onChoose }: Props) {
  const t = useTexts(commonTexts, chatScreenTexts)
  const { messages, loaded, streaming, ocultos, more } = conversation
  if (!loaded) {
    return (
      <Skeleton label={t('c.cargando')} className="grid gap-10">
        <TurnShape />
        <TurnShape />
      </Skeleton>
    )
  }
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
