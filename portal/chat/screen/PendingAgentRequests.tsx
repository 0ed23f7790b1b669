import type { ChatMessage } from '#conversations/messageTypes.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { SecureConnectionDock } from '#messages/credentials/SecureConnectionDock.tsx'
import { PlanDock } from '#messages/questions/PlanDock.tsx'
import { QuestionDock } from '#messages/questions/QuestionDock.tsx'

type Props = { messages: ChatMessage[]; streaming: boolean; onChoose: (text: string) => Promise<void> }

const DOCKS = Object.entries({ QuestionDock, SecureConnectionDock, PlanDock })

/**
 * The boxes above the composer in which the user answers the agent: a question, a connection or a plan. Each box is
 * shown only while the agent waits for that answer.
 */
export function PendingAgentRequests(props: Props) {
  return DOCKS.map(([name, Dock]) => (
    <ErrorBoundary key={name} resetKey={props.messages.length}>
      <Dock {...props} />
    </ErrorBoundary>
  ))
}
