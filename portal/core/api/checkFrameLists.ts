// The frame and the top bar draw these lists, so one bad row must not reach them. An answer that is no list fails.
import { asList, asNumber, asRecord, asText, isRecord } from '#base/values.ts'
import type { SectionRecord, WidgetRecord } from './boardRecords.ts'
import type { ConversationSummary } from './conversationRecords.ts'
import { UnexpectedAnswer } from './errors.ts'
import type { ConversationFiles } from './fileRecords.ts'
import type { ActiveTask } from './workRecords.ts'

export function listIn(value: unknown): unknown[] {
  if (!Array.isArray(value)) throw new UnexpectedAnswer(value)
  return value
}

/** A list of names is better read without a bad row than not at all. One with amounts is not: its total would be wrong. */
export const named = <Row>(answer: unknown) => listIn(answer).filter(isRecord) as Row[]

/** A conversation without a readable title stays within reach. */
export function checkConversations(answer: unknown): ConversationSummary[] {
  return listIn(answer)
    .filter(isRecord)
    .filter(({ id }) => asText(id) || asNumber(id))
    .map((row) => ({
      ...row,
      id: String(row.id),
      title: asText(row.title) || '—',
      created_at: asNumber(row.created_at) ?? 0,
    }))
}

export function checkTasks(tareas: unknown): ActiveTask[] {
  return listIn(tareas)
    .filter(isRecord)
    .map((row) => ({ ...(row as ActiveTask), etiqueta: asText(row.etiqueta), finished_at: asNumber(row.finished_at) }))
}

export function checkFiles(answer: unknown): ConversationFiles {
  const { adjuntos, generados, ...rest } = asRecord(answer)
  const named = (rows: unknown) => asList(rows).filter((row) => asText(asRecord(row).nombre))
  return { ...rest, adjuntos: named(adjuntos), generados: named(generados) } as ConversationFiles
}

/** A section without a readable title stays within reach, as does one with a bad widget. */
export const checkBoard = (answer: unknown): SectionRecord[] =>
  listIn(answer)
    .filter(isRecord)
    .filter(({ id }) => asText(id))
    .map((section) => ({
      ...(section as SectionRecord),
      titulo: asText(section.titulo) || '—',
      resumen: asText(section.resumen),
      widgets: asList(section.widgets).filter(isRecord) as WidgetRecord[],
    }))
