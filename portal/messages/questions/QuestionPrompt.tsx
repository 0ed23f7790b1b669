import { asList, asRecord } from '#base/values.ts'
import type { ToolPart } from '#chat/runtime/messageTypes.ts'
import { SummaryCard } from '../cards/SummaryCard.tsx'
import { optionalView } from '../optionalView.ts'
import { PartBoundary } from '../PartBoundary.tsx'
import type { Result } from '../results/toolResult.ts'
import type { QuestionChoice } from './questionChoice.ts'
import { questionsAsked } from './questionsAsked.ts'

const QuestionCard = optionalView<{ preguntas: unknown[]; choice: QuestionChoice }>('QuestionCard', ({ preguntas }) => (
  <SummaryCard title={questionsAsked({ preguntas })} />
))
const SingleQuestionCard = optionalView<{ r: Result; choice: QuestionChoice }>('SingleQuestionCard', ({ r }) => (
  <SummaryCard title={questionsAsked(r)} />
))

/** Asks the question, or the questions, of a step that offers options. */
export function QuestionPrompt({ part, choice }: { part: ToolPart; choice: QuestionChoice }) {
  if (part.name !== 'ofrecer_opciones' || !part.ok) return null
  const r = asRecord(part.result)
  const preguntas = asList(r.preguntas)
  const single = Boolean(r.opciones) && <SingleQuestionCard r={r} choice={choice} />
  return (
    <PartBoundary>
      {preguntas.length > 1 ? <QuestionCard preguntas={preguntas} choice={choice} /> : single}
    </PartBoundary>
  )
}
