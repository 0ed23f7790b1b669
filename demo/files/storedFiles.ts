import { getMimeType } from 'hono/utils/mime'
import { STORED_FILE_POLICY } from '#core/contentPolicy.ts'
import type { Session, User } from '../accounts.ts'
import type { DeliveredFile, StoredFile } from '../agent/conversation.ts'
import { visibleConversations } from '../agent/conversations.ts'
import { type Demo, rejectRequest, statePerOwner } from '../demo.ts'

export const rejectMissingFile = () => rejectRequest(404, 'Ese archivo ya no existe.')

const storedFilesOf = statePerOwner((_: User) => new Map<unknown, DeliveredFile>())

/** Stores a user's file that belongs to no conversation, such as the attachment of a mail. */
export function storeFile(demo: Demo, owner: User, id: string, name: string, content: Uint8Array) {
  storedFilesOf(owner, demo).set(id, { id, name, bytes: new Uint8Array(content), createdAt: demo.now(), sheets: [] })
  return { id, name }
}

/** Finds a file that was stored for the user, or made by the agent in a visible conversation, with all its versions. */
export function findDeliveredFile(demo: Demo, session: Session, id: unknown) {
  const kept = storedFilesOf(session.user, demo).get(id)
  if (kept) return { file: kept, versions: [kept] }
  for (const { deliveredFiles } of visibleConversations(demo, session)) {
    const file = deliveredFiles.find((each) => each.id === id)
    if (file) return { file, versions: deliveredFiles.filter(({ name }) => name === file.name) }
  }
  return rejectMissingFile()
}

/**
 * Returns a file as a response. It is sandboxed, because an uploaded page or drawing that is opened directly would
 * otherwise run with the user's session.
 */
export function fileResponse({ name, bytes }: StoredFile, inline = false): Response {
  const encoded = encodeURIComponent(name).replace(/['()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16)}`)
  return new Response(bytes, {
    headers: {
      'content-type': getMimeType(name.toLowerCase()) ?? 'application/octet-stream',
      'content-disposition': `${inline ? 'inline' : 'attachment'}; filename*=UTF-8''${encoded}`,
      'content-security-policy': STORED_FILE_POLICY,
      'x-content-type-options': 'nosniff',
    },
  })
}
