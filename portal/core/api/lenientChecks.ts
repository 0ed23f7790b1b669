// What the frame and the top bar draw at all times. A name more or less matters little there: a bad row is left out, so that
// it takes neither the sidebar nor the whole portal down.
import { asList, asNumber, asRecord, asText, isRecord } from '#base/values.ts'
import type { SectionRecord, WidgetRecord } from './boardRecords.ts'
import type { ConversationSummary } from './conversationRecords.ts'
import type { ConversationFiles } from './fileRecords.ts'
import { type ResponseCheck, validRows } from './responseChecks.ts'
import type { ActiveTask } from './workRecords.ts'

/** A conversation without a readable title stays within reach. */
export const conversationsResponse: ResponseCheck<ConversationSummary[]> = (response) =>
  validRows<Record<string, unknown>>(response)
    ?.filter(({ id }) => asText(id) || asNumber(id))
    .map((row) => ({
      ...row,
      id: String(row.id),
      title: asText(row.title) || '—',
      created_at: asNumber(row.created_at) ?? 0,
    }))

export const activeRunsResponse: ResponseCheck<{ runs: string[] }> = (response) => {
  const { runs } = asRecord(response)
  return Array.isArray(runs) ? { runs: runs.map(asText).filter(Boolean) } : undefined
}

export const activeTasksResponse: ResponseCheck<{ tareas: ActiveTask[] }> = (response) => {
  const tareas = validRows<ActiveTask>(asRecord(response).tareas)
  return (
    tareas && {
      tareas: tareas.map((row) => ({ ...row, etiqueta: asText(row.etiqueta), finished_at: asNumber(row.finished_at) })),
    }
  )
}

export const recapResponse: ResponseCheck<{ recap: string }> = (response) => ({
  recap: asText(asRecord(response).recap),
})

export const conversationFilesResponse: ResponseCheck<ConversationFiles> = (response) => {
  const { adjuntos, generados, ...rest } = asRecord(response)
  const named = (rows: unknown) => asList(rows).filter((row) => asText(asRecord(row).nombre))
  return { ...rest, adjuntos: named(adjuntos), generados: named(generados) } as ConversationFiles
}

/** A section without a readable title stays within reach, as does one with a bad widget. */
export const sectionsResponse: ResponseCheck<SectionRecord[]> = (response) =>
  validRows<SectionRecord>(response)
    ?.filter(({ id }) => asText(id))
    .map((section) => ({
      ...section,
      titulo: asText(section.titulo) || '—',
      resumen: asText(section.resumen),
      widgets: asList(section.widgets).filter(isRecord) as WidgetRecord[],
    }))
