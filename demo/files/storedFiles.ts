import { getMimeType } from 'hono/utils/mime'
import type { Session } from '../accounts.ts'
import type { StoredFile } from '../agent/conversation.ts'
import { visibleConversations } from '../agent/conversations.ts'
import { type Demo, refuse } from '../demo.ts'

export const noSuchFile = () => refuse(404, 'Ese archivo ya no existe.')

/** A file that the agent made in a conversation that the user may see, with all its versions there. */
export function findMade(demo: Demo, session: Session, id: unknown) {
  for (const { made } of visibleConversations(demo, session)) {
    const file = made.find((each) => each.id === id)
    if (file) return { file, versions: made.filter(({ name }) => name === file.name) }
  }
  return noSuchFile()
}

/** Sandboxed, because an uploaded page or drawing that is opened by its address would run with the user's session. */
export function fileResponse({ name, bytes }: StoredFile, inline = false): Response {
  const encoded = encodeURIComponent(name).replace(/['()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16)}`)
  return new Response(bytes, {
    headers: {
      'content-type': getMimeType(name.toLowerCase()) ?? 'application/octet-stream',
      'content-disposition': `${inline ? 'inline' : 'attachment'}; filename*=UTF-8''${encoded}`,
      'content-security-policy': 'sandbox',
      'x-content-type-options': 'nosniff',
    },
  })
}
