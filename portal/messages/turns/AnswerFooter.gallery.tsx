import { ReasonForm } from '../feedback/ReasonForm.tsx'
import { answered, text } from '../messages.fixture.ts'
import { AnswerFooter } from './AnswerFooter.tsx'

const usage = [
  { input: 4000, cached: 0, output: 500, ms: 2150 },
  { input: 6000, cached: 2500, output: 1500, ms: 7000 },
]
const msg = { ...answered(text('Hay **tres** facturas vencidas.')), usage }
const ignore = () => {}

export const ListenVoteAndUsage = () => (
  <AnswerFooter msg={msg} conversationId="galeria" last busy={false} fromEnd={0} onRegenerate={ignore} />
)
export const AskingForAReason = () => <ReasonForm onSend={ignore} onCancel={ignore} />
