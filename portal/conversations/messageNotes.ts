// Until the server has it, a message exists only in this page. Its note outlasts the page.
// Notes lie among the drafts, so they leave with their user and wait with their company.
import { asNumber, asRecord, asText, parseJson } from '#base/values.ts'
import type { ChatSendOptions } from '#core/chat/chatRequest.ts'
import { sectionChatContext } from '#core/chat/sectionContext.ts'
import { draftIdsFrom, loadDraft, saveDraft } from '#core/drafts.ts'

let made = 0

/** Sorts as the messages were written. Each has a note of its own, so that two tabs never write over each other. */
export const newNoteKey = () =>
  `${Date.now()}-${String(++made).padStart(6, '0')}-${Math.random().toString(36).slice(2)}`

type Noted = { text: string; options: ChatSendOptions; filesLost?: boolean }

function readNote(key: string, stored: string) {
  const fields = asRecord(parseJson(stored))
  if (typeof fields.text !== 'string') return []
  const options = { sociedad: asText(fields.sociedad) || undefined, ...sectionChatContext(fields) }
  const at = asNumber(Number.parseInt(key, 10)) ?? 0
  return [{ key, at, text: fields.text, options, filesLost: fields.hadFiles === true, fields }]
}

/** The notes of one conversation, or of one composer's queue. */
export function messageNotes(kind: 'sin-confirmar' | 'en-cola', owner: string) {
  const start = `${kind}:${owner}:`
  return {
    write(key: string, { text, options: { files, sociedad, seccion, contexto }, filesLost }: Noted, more?: object) {
      const hadFiles = Boolean(filesLost || files?.length)
      saveDraft(start + key, JSON.stringify({ text, sociedad, seccion, contexto, hadFiles, ...more }))
    },
    has: (key: string) => Boolean(loadDraft(start + key)),
    remove: (key: string) => saveDraft(start + key, ''),
    /** Oldest first. One that cannot be read is passed over. */
    read: () =>
      draftIdsFrom(start)
        .sort()
        .flatMap((id) => {
          try {
            return readNote(id.slice(start.length), loadDraft(id))
          } catch {
            return []
          }
        }),
  }
}
