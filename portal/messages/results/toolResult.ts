// The result of a tool can be any JSON value. A general tool may wrap the result of the command that it ran (`brivok`),
// or contain the results of several commands (`presentaciones`).
import { asList, asRecord, asText, isRecord } from '#base/values.ts'
import type { MessagePart, ToolPart } from '#conversations/messageTypes.ts'

export type ToolResult = Record<string, unknown>

const wrappedCallOf = (step: ToolPart) => asRecord(asRecord(step.result).brivok)

export const effectiveCommand = (step: ToolPart) => asText(wrappedCallOf(step).comando) || step.name
export const effectiveResult = (step: ToolPart): unknown => wrappedCallOf(step).resultado ?? step.result ?? null

/** Returns the command that ran, and the fields of its result. */
export const commandAndResultOf = (step: ToolPart) => ({
  command: effectiveCommand(step),
  r: asRecord(effectiveResult(step)),
})

export const successfulSteps = (parts: MessagePart[]) =>
  parts.filter((part) => part.kind === 'tool').filter(({ ok }) => ok)

export const presentedResultsOf = (step: ToolPart) => asList(asRecord(step.result).presentaciones).map(asRecord)

/** Returns the step's own result and all results that are nested in it. */
export function allResultsOf(step: ToolPart): ToolResult[] {
  const presented = presentedResultsOf(step).map(({ resultado }) => resultado)
  return [step.result, wrappedCallOf(step).resultado, ...presented].filter(isRecord)
}

export const reconciliationCardOf = (step: ToolPart) =>
  allResultsOf(step).find(({ card }) => card === 'conciliacion') ?? null

export const latestReconciliationCard = (parts: MessagePart[]) =>
  successfulSteps(parts).map(reconciliationCardOf).findLast(Boolean) ?? undefined

/** Returns an id as text. The server sends ids as texts or numbers. For any other value, returns undefined. */
export const idAsText = (id: unknown) => (typeof id === 'number' ? String(id) : asText(id) || undefined)

/** Returns the id of the connection request that a step has created or changed. */
export function connectionRequestIdOf(step: ToolPart): string | undefined {
  const { command, r } = commandAndResultOf(step)
  return command === 'solicitar_worker' ? idAsText(r.id) : undefined
}

export const BATCH_COMMANDS = ['crear_borradores_lote', 'validar_lote_borradores', 'ver_tarea']
export const WIDGET_COMMANDS = ['agregar_widget', 'editar_widget']
