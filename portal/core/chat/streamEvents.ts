import type { AttachmentInfo } from './attachments.ts'
import { checkStreamEvent } from './checkRecords.ts'
import type { RecordId, ToolStep, UsageRecord } from './historyRecords.ts'

export type StudioCapture = { escritorio?: string; movil?: string }

/** The progress of a section that the agent builds live. */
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
  /** In the place of an event that failed the check, or of a kind that a newer server has added. */
  | { type: 'unreadable' | 'ignored' }

/** Hands each event over as soon as its block is complete. A block that the body leaves unfinished is dropped. */
export async function* readEventStream(body: ReadableStream<Uint8Array>): AsyncGenerator<ChatStreamEvent> {
  const reader = body.getReader()
  const decoder = new TextDecoder()
  let unfinished = ''
  try {
    for (let chunk = await reader.read(); !chunk.done; chunk = await reader.read()) {
      const blocks = (unfinished + decoder.decode(chunk.value, { stream: true })).split('\n\n')
      unfinished = blocks.pop() ?? ''
      for (const block of blocks)
        if (block.startsWith('data:')) yield checkStreamEvent(JSON.parse(block.slice('data:'.length)))
    }
  } finally {
    // A reader that gives up early must not keep one of the browser's few connections.
    reader.cancel().catch(() => {})
  }
}
