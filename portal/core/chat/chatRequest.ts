import type { Attachment } from './attachments.ts'
import type { SectionContext } from './sectionContext.ts'

export type ChatSendOptions = {
  files?: Attachment[]
  /** The id of the company that the message is about. */
  sociedad?: string
  /** The section or screen that the message comes from. */
  seccion?: string
  contexto?: SectionContext
  /** Whether the message replaces the last user message and its answer. */
  replaceLast?: boolean
}

/** The message as the server receives it: the whole body, or the part `message` of a form. */
export type ChatRequest = Pick<ChatSendOptions, 'sociedad' | 'seccion' | 'contexto'> & {
  text: string
  replace_last?: true
  attachments?: Attachment[]
}

export function chatRequestBody(
  text: string,
  { files = [], replaceLast, sociedad, seccion, contexto }: ChatSendOptions = {},
): { body: string | FormData; headers: Record<string, string> } {
  const message: ChatRequest = {
    text,
    replace_last: replaceLast || undefined,
    attachments: files.length ? files.filter(({ file }) => !file) : undefined,
    sociedad: sociedad || undefined,
    seccion: seccion || undefined,
    contexto: contexto || undefined,
  }
  const json = JSON.stringify(message)
  if (!files.some(({ file }) => file)) return { body: json, headers: { 'content-type': 'application/json' } }

  const form = new FormData()
  form.set('message', json)
  for (const { file, name } of files) if (file) form.append('files', file, name)
  return { body: form, headers: {} }
}
