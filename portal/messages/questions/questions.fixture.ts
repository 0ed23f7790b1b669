import { toolStep } from '../messages.fixture.ts'
import type { PlanStepState } from './PlanStepMark.tsx'

export const createOptions = (...texts: string[]) => texts.map((texto) => ({ texto }))

export const WHICH_MONTH = { pregunta: '¿Qué mes?', otra: false, opciones: createOptions('Mayo', 'Junio') }
export const WHICH_BOOKS = {
  pregunta: '¿Qué reviso?',
  multiple: true,
  opciones: createOptions('Ventas', 'Compras', 'Bancos'),
}

export const createQuestionStep = (result: object) => toolStep('ofrecer_opciones', result)

const STEPS = ['Leer los extractos', 'Cruzar los cobros', 'Revisar los cheques', 'Armar el resumen']

export function createPlanStep(states: PlanStepState[], aprobar = false) {
  const pasos = states.map((estado, index) => ({ texto: STEPS[index], estado }))
  const hechos = states.filter((state) => state === 'hecho').length
  return toolStep('plan', { titulo: 'Conciliar mayo', pasos, hechos, total: pasos.length, aprobar })
}
