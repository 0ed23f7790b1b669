import { ErrorBoundary } from '#kit/ErrorBoundary.tsx'
import type { ChatMessage } from '../runtime/messageTypes.ts'
import { slot } from '../slot.ts'

type Props = { messages: ChatMessage[]; streaming: boolean; onChoose: (text: string) => Promise<void> }

const DOCKS = ['QuestionDock', 'SecureConnectionDock', 'PlanDock'].map((name) => ({ name, Dock: slot<Props>(name) }))

/** What the agent waits for, above the composer. Each dock decides by itself whether it has something to show. */
export function AgentDocks(props: Props) {
  return DOCKS.map(({ name, Dock }) => (
    <ErrorBoundary key={name} resetKey={props.messages.length}>
      {Dock && <Dock {...props} />}
    </ErrorBoundary>
  ))
}
