import { startTransition, useEffect, useMemo, useState } from 'react'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import type { QuestionChoice } from './questions/questionChoice.ts'
import { AssistantMessage } from './turns/AssistantMessage.tsx'
import { annotateTurns } from './turns/annotateTurns.ts'
import { UnsentLine } from './turns/UnsentLine.tsx'
import { UserMessage } from './turns/UserMessage.tsx'

type Props = {
  conversationId: string
  messages: ChatMessage[]
  streaming: boolean
  /** Must be a stable function. Otherwise every turn would re-render with each piece of text. */
  onChoose: QuestionChoice['onChoose']
}

const TURNS_PER_BATCH = 60

/**
 * Returns how many turns at the beginning are not rendered yet. A long conversation first shows its end, and then
 * renders the earlier turns in batches, so that the page stays responsive.
 */
function useUnrenderedTurnCount(turnCount: number): number {
  const [count, setCount] = useState(Math.max(0, turnCount - TURNS_PER_BATCH))
  useEffect(() => {
    if (count === 0) return
    const frame = requestAnimationFrame(() => startTransition(() => setCount(Math.max(0, count - TURNS_PER_BATCH))))
    return () => cancelAnimationFrame(frame)
  }, [count])
  return Math.min(count, Math.max(0, turnCount - TURNS_PER_BATCH))
}

export function MessageList({ conversationId, messages, streaming, onChoose }: Props) {
  const turns = useMemo(() => annotateTurns(messages), [messages])
  const unrenderedCount = useUnrenderedTurnCount(messages.length)
  return (
    <div data-turns="" className="flex min-w-0 flex-col">
      {turns.slice(unrenderedCount).map(({ message, last, unsentId, ...context }) => {
        const shared = { conversationId, last, busy: last && streaming }
        if (message.role === 'assistant' && unsentId !== undefined) {
          const line = { conversationId, questionId: unsentId, line: message, busy: streaming }
          return <UnsentLine key={message.id} {...line} />
        }
        if (message.role === 'assistant') {
          return <AssistantMessage key={message.id} msg={message} onChoose={onChoose} {...context} {...shared} />
        }
        const { id, dbId, at, text, attachments, sociedad, unreadable } = message
        return (
          <UserMessage
            key={id}
            turnId={String(id)}
            dbId={dbId}
            at={at}
            text={text}
            attachments={attachments}
            sociedad={sociedad}
            unreadable={unreadable}
            {...shared}
          />
        )
      })}
    </div>
  )
}
