// Checks the rows and events that the server sends. After that their types can be trusted, except in tools' data.
import { asList, asNumber, asRecord, asText, isRecord } from '#base/values.ts'
import type { AttachmentInfo } from './attachments.ts'
import type { HistoryPage, HistoryRecord, RecordId, ToolStep, UsageRecord } from './historyRecords.ts'
import type { ChatStreamEvent, StudioEvent } from './streamEvents.ts'

type Fields = Record<string, unknown>

const parseText = (value: unknown) => (typeof value === 'string' ? value : undefined)
const parseRecordId = (value: unknown): RecordId | undefined => parseText(value) ?? asNumber(value)

/** Returns a count, a duration or a timestamp. The limit is the latest valid date. */
function parseNonNegative(value: unknown): number | undefined {
  return typeof value === 'number' && value >= 0 && value <= 8.64e15 ? value : undefined
}

/** Returns a text, or a number as text. A missing value becomes an empty string, anything else undefined. */
const parseTextOrNumber = (value: unknown) =>
  value == null ? '' : typeof value === 'number' ? String(value) : parseText(value)

const removeUndefinedFields = <Checked extends object>(fields: Checked) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as Checked

function parseAttachments(value: unknown): AttachmentInfo[] | undefined {
  const files = asList(value)
    .map(asRecord)
    .map(({ name, type, size }) => ({ name: asText(name), type: asText(type), size: parseNonNegative(size) ?? 0 }))
    .filter(({ name }) => name)
  return files.length ? files : undefined
}

function parseUsage({ input, cached, output, ms }: Fields): UsageRecord {
  return {
    input: parseNonNegative(input),
    cached: parseNonNegative(cached),
    output: parseNonNegative(output),
    ms: parseNonNegative(ms),
  }
}

function parseToolStep({ name, args, ok, result, ms }: Fields): ToolStep | undefined {
  return asText(name) ? { name: asText(name), args, ok: Boolean(ok), result, ms: parseNonNegative(ms) } : undefined
}

function parseHistoryRow(row: Fields): HistoryRecord | undefined {
  const { role } = row
  const [at, content] = [parseNonNegative(row.at), parseTextOrNumber(row.content)]
  if (role === 'usage') return { role, ...parseUsage(row) }
  if (role === 'compaction') return { role, at }
  if (role === 'user') {
    // Keep a user's row even if it is invalid, because edits, votes and the search for a sent message count these rows.
    const id = parseRecordId(row.id) ?? `sin-id:${at}`
    const unreadable = content === undefined || undefined
    return { role, id, at: at ?? 0, content: content ?? '', attachments: parseAttachments(row.attachments), unreadable }
  }
  if (role === 'assistant') {
    const thought = { reasoning: parseText(row.reasoning), reasoningMs: parseNonNegative(row.reasoningMs) }
    return content === undefined
      ? undefined
      : { role, id: parseRecordId(row.id), content, ...thought, at, ms: parseNonNegative(row.ms) }
  }
  const step = parseToolStep(row)
  return step && { role: 'tool', id: parseRecordId(row.id), at, ...step }
}

/**
 * Checks a page of a conversation's history. Throws if the response is no page at all, because it must not look like an
 * empty conversation.
 */
export function parseHistoryPage(response: unknown): HistoryPage {
  const { messages, cursor, more, ocultos, en_curso, retomando } = asRecord(response)
  if (!Array.isArray(messages))
    throw new Error('No pudimos cargar los mensajes de esta conversación. Volvé a intentar.')
  return {
    messages: messages.map((row) => removeUndefinedFields(parseHistoryRow(asRecord(row)) ?? { role: 'unreadable' })),
    cursor: parseRecordId(cursor) ?? 0,
    more: Boolean(more && parseRecordId(cursor)),
    ocultos: Boolean(ocultos),
    en_curso: Boolean(en_curso),
    retomando: Boolean(retomando),
  }
}

function parseStudioEvent(event: Fields): StudioEvent {
  const { captura, notas } = event
  return {
    type: 'studio',
    fase: asText(event.fase),
    accion: asText(event.accion),
    titulo: parseText(event.titulo),
    seccionId: parseRecordId(event.seccionId)?.toString(),
    widgetId: parseRecordId(event.widgetId)?.toString(),
    captura: isRecord(captura)
      ? { escritorio: parseText(captura.escritorio), movil: parseText(captura.movil) }
      : undefined,
    notas: Array.isArray(notas) ? notas.map(asText).filter(Boolean) : undefined,
    recargar: Boolean(event.recargar),
    actualizadoEn: parseNonNegative(event.actualizadoEn) ?? Date.now(),
  }
}

const UNREADABLE = { type: 'unreadable' } as const
const IGNORED = { type: 'ignored' } as const

function parseEvent(event: Fields): ChatStreamEvent {
  const { type } = event
  const eventText = parseTextOrNumber(event.text)
  switch (type) {
    case 'text':
      return eventText === undefined ? UNREADABLE : { type, text: eventText }
    case 'notice':
      return eventText === undefined ? UNREADABLE : { type, text: eventText, retomando: Boolean(event.retomando) }
    case 'error':
      return asText(event.message) ? { type, message: asText(event.message) } : UNREADABLE
    case 'tool': {
      const step = parseToolStep(event)
      return step ? { type, ...step } : UNREADABLE
    }
    case 'tool_start':
      return asText(event.name) ? { type, name: asText(event.name), args: event.args } : IGNORED
    case 'user_message': {
      const id = parseRecordId(event.id)
      return id === undefined
        ? IGNORED
        : { type, id, text: eventText, attachments: parseAttachments(event.attachments) }
    }
    case 'retry': {
      const [attempt, max, waitMs] = [event.attempt, event.max, event.waitMs].map(parseNonNegative)
      return attempt && max ? { type, attempt, max, waitMs: waitMs ?? 0, motivo: parseText(event.motivo) } : IGNORED
    }
    case 'title':
      return { type, title: asText(event.title) }
    case 'reasoning':
      return { type, text: eventText ?? '', ms: parseNonNegative(event.ms) }
    case 'usage':
      return { type, ...parseUsage(event) }
    case 'status':
      return { type, activo: Boolean(event.activo) }
    case 'studio':
      return parseStudioEvent(event)
    case 'done':
      return { type, ms: parseNonNegative(event.ms) }
    case 'discard_text':
      return { type }
    default:
      return IGNORED
  }
}

/**
 * Checks an event of the chat's stream. If a part of the answer is invalid, the chat shows that something is missing.
 * Other invalid events are ignored.
 */
export const parseStreamEvent = (event: unknown): ChatStreamEvent => removeUndefinedFields(parseEvent(asRecord(event)))
