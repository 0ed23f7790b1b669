import { asList, asRecord } from '#base/values.ts'
import type { ToolPart } from '#conversations/messageTypes.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { ToolResultBoundary } from '../ToolResultBoundary.tsx'
import type { QuestionChoice } from './questionChoice.ts'

const QuestionCard = lazyComponent(() => import('./QuestionCard.tsx'), 'QuestionCard')
const SingleQuestionCard = lazyComponent(() => import('./SingleQuestionCard.tsx'), 'SingleQuestionCard')

export const offersOptions = ({ name, ok }: ToolPart) => ok && name === 'ofrecer_opciones'

/** Returns the number of questions that the step asks, or 0 if it has none that can be shown. */
export function countQuestions(part: ToolPart): number {
  const { preguntas, opciones } = asRecord(part.result)
  const { length } = asList(preguntas)
  if (!offersOptions(part)) return 0
  return length > 1 ? length : Number(Boolean(opciones))
}

/** Shows the question, or all questions, of a step that offers options. */
export function QuestionPrompt({ part, choice }: { part: ToolPart; choice: QuestionChoice }) {
  const r = asRecord(part.result)
  const count = countQuestions(part)
  return (
    <ToolResultBoundary>
      {count > 1 && <QuestionCard preguntas={asList(r.preguntas)} choice={choice} />}
      {count === 1 && <SingleQuestionCard r={r} choice={choice} />}
    </ToolResultBoundary>
  )
}
