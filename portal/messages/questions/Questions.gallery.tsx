import { answered } from '../messages.fixture.ts'
import { PlanDock } from './PlanDock.tsx'
import { QuestionCard } from './QuestionCard.tsx'
import { QuestionDock } from './QuestionDock.tsx'
import { planStep, question, WHICH_BOOKS, WHICH_MONTH } from './questions.fixture.ts'
import { SingleQuestionCard } from './SingleQuestionCard.tsx'

const refuse = () => Promise.reject(new Error('En la galería no se envía nada.'))
const idle = { streaming: false, onChoose: refuse }
const answeredWith = (answer: string) => ({ active: false, answer, onChoose: refuse })
const asking = (result: object) => <QuestionDock messages={[answered(question(result))]} {...idle} />

export const OneQuestion = () =>
  asking({
    pregunta: '¿A qué cuenta va el cobro de la Cooperativa de Provisión de Servicios Públicos del Litoral Limitada?',
    opciones: [
      { texto: 'Galicia', detalle: 'Cuenta corriente 4021-7, donde suele pagar.' },
      { texto: 'Nación', detalle: 'Cuenta corriente 1180-3.' },
    ],
  })
export const SeveralChoices = () => asking(WHICH_BOOKS)
export const SeveralQuestions = () => asking({ preguntas: [WHICH_MONTH, WHICH_BOOKS] })

export const Answered = () => (
  <div className="flex flex-col gap-3">
    <QuestionCard
      preguntas={[WHICH_MONTH, WHICH_BOOKS]}
      choice={answeredWith('¿Qué mes?: Mayo\n¿Qué reviso?: Bancos y Ventas')}
    />
    <SingleQuestionCard r={WHICH_MONTH} choice={answeredWith('Todo el trimestre')} />
  </div>
)

export const PlanToApprove = () => (
  <PlanDock messages={[answered(planStep(['pendiente', 'pendiente', 'pendiente'], true))]} {...idle} />
)
export const PlanUnderWay = () => (
  <PlanDock messages={[answered(planStep(['hecho', 'cancelado', 'en_curso', 'pendiente']))]} streaming />
)
