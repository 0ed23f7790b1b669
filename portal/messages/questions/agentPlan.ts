import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import { parseOfferedText } from './offeredQuestion.ts'
import type { PlanStepState } from './PlanStepMark.tsx'

const STATES: PlanStepState[] = ['hecho', 'cancelado', 'en_curso']

export type AgentPlan = {
  titulo: string
  pasos: Array<{ texto: string; estado: PlanStepState }>
  hechos: number
  total: number
  /** Whether the plan waits for the user's approval. */
  aprobar: boolean
}

/** Parses a plan. Counts the steps only if the server has not done so. */
export function parsePlan(result: Record<string, unknown>): AgentPlan {
  const pasos = asList(result.pasos)
    .map(asRecord)
    .map((step) => ({
      texto: parseOfferedText(step.texto),
      estado: STATES.find((state) => state === step.estado) ?? 'pendiente',
    }))
  return {
    titulo: asText(result.titulo),
    pasos,
    hechos: asNumber(result.hechos) ?? pasos.filter(({ estado }) => estado === 'hecho').length,
    total: asNumber(result.total) ?? pasos.length,
    aprobar: Boolean(result.aprobar),
  }
}

export const currentPlanStep = ({ pasos }: AgentPlan) =>
  pasos.find(({ estado }) => estado === 'en_curso') ?? pasos.find(({ estado }) => estado === 'pendiente')
