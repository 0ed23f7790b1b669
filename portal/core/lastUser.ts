import { localStore } from '#base/storage.ts'
import { asRecord, asText } from '#base/values.ts'

export const LAST_USER_KEY = 'brivok.last-user'

/** Who the frame is drawn for. */
export type FrameUser = { userKey: string; org: string; invitado: boolean }

/** Whose drafts this browser holds; nobody's after a sign-out. */
export function lastUser(): FrameUser | undefined {
  const { userKey, org, invitado } = asRecord(localStore.getJson(LAST_USER_KEY))
  return userKey ? { userKey: asText(userKey), org: asText(org), invitado: invitado === true } : undefined
}
