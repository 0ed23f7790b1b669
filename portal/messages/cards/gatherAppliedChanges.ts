import { asRecord, asText, isRecord } from '#base/values.ts'
import type { MessagePart } from '#conversations/messageTypes.ts'
import { allResultsOf } from '../results/toolResult.ts'

export type AppliedChange = {
  /** The id of the record that was changed. */
  id?: string
  titulo: string
  resumen: string
  hecho: boolean
  datos?: Record<string, unknown>
}

export function parseAppliedChange({ titulo, resumen, hecho, datos }: Record<string, unknown>): AppliedChange {
  return {
    id: asText(asRecord(datos).id) || undefined,
    titulo: asText(titulo),
    resumen: asText(resumen),
    hecho: hecho === true,
    datos: isRecord(datos) ? datos : undefined,
  }
}

/** Whether the command contains the whole id. "123" and "fac-12" do not contain the id 12. */
function mentionsId(command: string, id: string): boolean {
  const pieces = ` ${command} `.split(id)
  return pieces.slice(1).some((after, index) => /[^\w-]$/.test(pieces[index] ?? '') && /^[^\w-]/.test(after))
}

/**
 * Finds a text that says where somebody will pay: a bank account, by its label or its 22 digits, or the remarks of an
 * invoice, which can name any account or link.
 */
export const PAYMENT_DETAILS = /cbu|cvu|\balias|\d{22}|observaciones:/i

const isDeletion = ({ titulo, hecho }: AppliedChange) => hecho && /^borrar\b/i.test(titulo)

/**
 * Returns the changes that an answer made to the company's records, even if a step failed after its change. Omits
 * records that the answer both created and deleted, but no others: the command that deletes a draft can also name
 * a supplier whose bank account the answer has changed. For the same reason, a new record with payment details is never
 * omitted.
 */
export function gatherAppliedChanges(parts: MessagePart[]): AppliedChange[] {
  const steps = parts.filter((part) => part.kind === 'tool')
  const found = steps.flatMap((step) => {
    const { comando, command, path } = asRecord(step.args)
    const commandText = [comando, command, path].map(asText).join(' ')
    return allResultsOf(step)
      .filter(({ card, hecho }) => card === 'resultado_api' && (step.ok || hecho === true))
      .map((result) => ({ change: parseAppliedChange(result), commandText }))
  })
  const hasPaymentDetails = (id: string) =>
    found.some(({ change }) => change.id === id && PAYMENT_DETAILS.test(change.resumen))
  const createdIds = found
    .flatMap(({ change }) => (/^crear\b/i.test(change.titulo) && change.id) || [])
    .filter((id) => !hasPaymentDetails(id))
  const undone = new Set<AppliedChange>()
  for (const { change: deletion, commandText } of found.filter(({ change }) => isDeletion(change))) {
    const deletedIds = createdIds.filter((id) => mentionsId(deletion.id ?? commandText, id))
    for (const { change } of found) {
      if (change.id && deletedIds.includes(change.id)) undone.add(change).add(deletion)
    }
  }
  return found.map(({ change }) => change).filter((change) => !undone.has(change))
}
