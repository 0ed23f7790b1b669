import { useMemo } from 'react'
import type { ChatMessage } from '#chat/runtime/messageTypes.ts'
import type { QuestionChoice } from './questions/questionChoice.ts'
import { AssistantMessage } from './turns/AssistantMessage.tsx'
import { turnPlaces } from './turns/turnPlaces.ts'
import { UserMessage } from './turns/UserMessage.tsx'

type Props = {
  conversationId: string
  messages: ChatMessage[]
  streaming: boolean
  /** Must keep its identity, or every turn is drawn again with each piece of text. */
  onChoose: QuestionChoice['onChoose']
}

export function MessageList({ conversationId, messages, streaming, onChoose }: Props) {
  const places = useMemo(() => turnPlaces(messages), [messages])
  return (
    <div className="flex min-w-0 flex-col">
      {places.map(({ message, last, ...place }) => {
        const shared = { conversationId, last, busy: last && streaming }
        if (message.role === 'assistant') {
          return <AssistantMessage key={message.id} msg={message} onChoose={onChoose} {...place} {...shared} />
        }
        const { id, dbId, at, text, attachments } = message
        return <UserMessage key={id} turnId={String(id)} {...{ dbId, at, text, attachments }} {...shared} />
      })}
    </div>
  )
}
