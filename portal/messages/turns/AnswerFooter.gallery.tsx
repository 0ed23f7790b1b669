/*
 * Shows the answer footer and the reason form with fixed sample data and handlers that do nothing.
 */
import { ReasonForm } from '../feedback/ReasonForm.tsx'
import { finishedAnswer, textPart } from '../messages.fixture.ts'
import { AnswerFooter } from './AnswerFooter.tsx'

/**
 * `UsagePill` adds up both calls: 12,000 tokens, with 2,500 of 10,000 input tokens cached, so 25%.
 */
const usage = [
  { input: 4000, cached: 0, output: 500, ms: 2150 },
  { input: 6000, cached: 2500, output: 1500, ms: 7000 },
]
const msg = { ...finishedAnswer(textPart('Hay **tres** facturas vencidas.')), usage }
const doNothing = () => {}

export const ListenVoteAndUsage = () => (
  <AnswerFooter msg={msg} conversationId="galeria" last busy={false} fromEnd={0} onRegenerate={doNothing} />
)
export const AskingForAReason = () => <ReasonForm onSend={doNothing} onCancel={doNothing} />
