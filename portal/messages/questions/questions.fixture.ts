import { step } from '../messages.fixture.ts'
import type { PlanStepState } from './PlanStepMark.tsx'

export const options = (...texts: string[]) => texts.map((texto) => ({ texto }))

export const WHICH_MONTH = { pregunta: '¿Qué mes?', otra: false, opciones: options('Mayo', 'Junio') }
export const WHICH_BOOKS = {
  pregunta: '¿Qué reviso?',
  multiple: true,
  opciones: options('Ventas', 'Compras', 'Bancos'),
}

export const question = (result: object) => step('ofrecer_opciones', result)

const STEPS = ['Leer los extractos', 'Cruzar los cobros', 'Revisar los cheques', 'Armar el resumen']

export function planStep(states: PlanStepState[], aprobar = false) {
  const pasos = states.map((estado, index) => ({ texto: STEPS[index], estado }))
  const hechos = states.filter((state) => state === 'hecho').length
  return step('plan', { titulo: 'Conciliar mayo', pasos, hechos, total: pasos.length, aprobar })
}
