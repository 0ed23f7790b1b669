// Response checks for lists that are visible on every page, such as those in the sidebar. They leave out invalid rows
// instead of rejecting the whole response. Otherwise one bad name would break the whole portal.
import { asList, asNumber, asRecord, asText, isRecord } from '#base/values.ts'
import type { SectionRecord, WidgetRecord } from './boardRecords.ts'
import type { ConversationSummary } from './conversationRecords.ts'
import type { ConversationFiles } from './fileRecords.ts'
import { type ResponseCheck, validRows } from './responseChecks.ts'
import type { ActiveTask } from './workRecords.ts'

/** Keeps a conversation without a valid title, so that the user can still open it. */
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

/** Keeps a section without a valid title or with an invalid widget, so that the user can still open it. */
export const sectionsResponse: ResponseCheck<SectionRecord[]> = (response) =>
  validRows<SectionRecord>(response)
    ?.filter(({ id }) => asText(id))
    .map((section) => ({
      ...section,
      titulo: asText(section.titulo) || '—',
      resumen: asText(section.resumen),
      widgets: asList(section.widgets).filter(isRecord) as WidgetRecord[],
    }))
