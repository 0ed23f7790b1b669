import type { AttachmentInfo } from './attachments.ts'
import type { RecordId, ToolStep, UsageRecord } from './historyRecords.ts'
import { parseStreamEvent } from './parseRecords.ts'

export type StudioCapture = { escritorio?: string; movil?: string }

/** The progress of a section that the assistant is building. */
export type StudioEvent = {
  type: 'studio'
  fase: string
  accion: string
  titulo?: string
  seccionId?: string
  widgetId?: string
  captura?: StudioCapture
  notas?: string[]
  recargar?: boolean
  actualizadoEn: number
}

export type RetryNotice = { attempt: number; max: number; waitMs: number; motivo?: string }
export type UserMessageEvent = { type: 'user_message'; id: RecordId; text?: string; attachments?: AttachmentInfo[] }

export type ChatStreamEvent =
  | { type: 'title'; title: string }
  | { type: 'done'; ms?: number }
  | { type: 'text'; text: string }
  | ({ type: 'usage' } & UsageRecord)
  | { type: 'discard_text' }
  | { type: 'notice'; text: string; retomando?: boolean }
  | { type: 'status'; activo: boolean }
  | { type: 'tool_start'; name: string; args?: unknown }
  | { type: 'reasoning'; text: string; ms?: number }
  | ({ type: 'retry' } & RetryNotice)
  | UserMessageEvent
  | ({ type: 'tool' } & ToolStep)
  | StudioEvent
  | { type: 'error'; message: string }
  /** Replaces an event that failed the check, or one of a kind that only a newer server knows. */
  | { type: 'unreadable' | 'ignored' }

/** Yields each event as soon as it is complete. An incomplete event at the end is dropped. */
export async function* readEventStream(body: ReadableStream<Uint8Array>): AsyncGenerator<ChatStreamEvent> {
  const reader = body.getReader()
  const decoder = new TextDecoder()
  let unfinished = ''
  try {
    for (let chunk = await reader.read(); !chunk.done; chunk = await reader.read()) {
      const blocks = (unfinished + decoder.decode(chunk.value, { stream: true })).split('\n\n')
      unfinished = blocks.pop() ?? ''
      for (const block of blocks)
        if (block.startsWith('data:')) yield parseStreamEvent(JSON.parse(block.slice('data:'.length)))
    }
  } finally {
    // If the caller stops early, the stream must not keep one of the browser's few connections.
    reader.cancel().catch(() => {})
  }
}
