import { asRecord } from '#base/values.ts'
import type { ChatMessage, MessagePart } from '#conversations/messageTypes.ts'

const ARTIFACT_TOOLS = [
  'entregar_archivo',
  'generar_excel',
  'generar_pdf',
  'generar_imagen',
  'agregar_widget',
  'editar_widget',
  'ofrecer_opciones',
  'plan',
]
const MAX_TICKS = 28

/** A question of the user. `artifact` is true if the answer to it produced something, such as a file. */
export type QuestionEntry = { id: string; text: string; artifact: boolean }

const hasProducedArtifact = (part: MessagePart) =>
  part.kind === 'tool' && part.ok && (ARTIFACT_TOOLS.includes(part.name) || Boolean(asRecord(part.result).descarga))

export function collectQuestions(messages: ChatMessage[]): QuestionEntry[] {
  const entries: QuestionEntry[] = []
  for (const message of messages) {
    const request = entries.at(-1)
    if (message.role === 'user') {
      entries.push({ id: String(message.id), text: message.text.trim().replace(/\s+/g, ' '), artifact: false })
    } else if (request) request.artifact ||= message.parts.some(hasProducedArtifact)
  }
  return entries.filter(({ text }) => text)
}

/**
 * Returns which turns have a tick, since a long conversation has too many for all of them. The active turn is in the
 * middle, except near the ends of the conversation.
 */
export function visibleTickRange(turnCount: number, activeIndex: number) {
  const from = Math.max(0, Math.min(turnCount - MAX_TICKS, activeIndex - MAX_TICKS / 2))
  return { from, to: from + MAX_TICKS }
}
