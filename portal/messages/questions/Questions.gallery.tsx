/*
 * Gallery examples of the question and plan docks and of answered cards, built from fixtures. Open
 * questions go through `QuestionDock` as one finished message, so they take the same path as in a
 * conversation, while the answered cards are rendered directly.
 */
import { finishedAnswer } from '../messages.fixture.ts'
import { PlanDock } from './PlanDock.tsx'
import { QuestionCard } from './QuestionCard.tsx'
import { QuestionDock } from './QuestionDock.tsx'
import { createPlanStep, createQuestionStep, WHICH_BOOKS, WHICH_MONTH } from './questions.fixture.ts'
import { SingleQuestionCard } from './SingleQuestionCard.tsx'

/**
 * Always rejects, so sending from an example shows the error state and the question remains.
 */
const rejectChoice = () => Promise.reject(new Error('En la galería no se envía nada.'))
const idle = { streaming: false, onChoose: rejectChoice }
/**
 * `active: false` together with an answer makes a card read-only, with the selection taken from
 * the answer.
 */
const choiceWithAnswer = (answer: string) => ({ active: false, answer, onChoose: rejectChoice })
const renderQuestionDock = (result: object) => (
  <QuestionDock messages={[finishedAnswer(createQuestionStep(result))]} {...idle} />
)

/**
 * There is no `preguntas` list here, so `countQuestions` returns 1 because of `opciones`, and the
 * single card is used. The long name shows how the heading wraps.
 */
export const OneQuestion = () =>
  renderQuestionDock({
    pregunta: '¿A qué cuenta va el cobro de la Cooperativa de Provisión de Servicios Públicos del Litoral Limitada?',
    opciones: [
      { texto: 'Galicia', detalle: 'Cuenta corriente 4021-7, donde suele pagar.' },
      { texto: 'Nación', detalle: 'Cuenta corriente 1180-3.' },
    ],
  })
export const SeveralChoices = () => renderQuestionDock(WHICH_BOOKS)
/**
 * Two entries in `preguntas` give a count of 2, which selects `QuestionCard`.
 */
export const SeveralQuestions = () => renderQuestionDock({ preguntas: [WHICH_MONTH, WHICH_BOOKS] })

/**
 * Rendered without a dock, which shows only unanswered questions. The first answer has one line
 * per question, the form that `QuestionCard` sends.
 */
export const Answered = () => (
  <div className="flex flex-col gap-3">
    <QuestionCard
      preguntas={[WHICH_MONTH, WHICH_BOOKS]}
      choice={choiceWithAnswer('¿Qué mes?: Mayo\n¿Qué reviso?: Bancos y Ventas')}
    />
    <SingleQuestionCard r={WHICH_MONTH} choice={choiceWithAnswer('Todo el trimestre')} />
  </div>
)

/**
 * Needs both fields of `idle`: a plan that awaits approval is not shown while streaming or without
 * `onChoose`.
 */
export const PlanToApprove = () => (
  <PlanDock messages={[finishedAnswer(createPlanStep(['pendiente', 'pendiente', 'pendiente'], true))]} {...idle} />
)
/**
 * Needs no approval, so it works without `onChoose` and starts folded. `streaming` makes the mark
 * of the current step spin once the dock is opened.
 */
export const PlanUnderWay = () => (
  <PlanDock messages={[finishedAnswer(createPlanStep(['hecho', 'cancelado', 'en_curso', 'pendiente']))]} streaming />
)
