import { useCallback, useSyncExternalStore } from 'react'
import { localStore } from '#base/storage.ts'
import { NOVEDADES_VERSION } from './novedadesVersion.ts'

const READ_EVENT = 'brivok-news-read'
const EVENTS = ['storage', READ_EVENT]

function isUnread(key: string): boolean {
  try {
    return localStorage.getItem(key) !== '1' && localStore.get(key) !== '1'
  } catch {
    // Without storage the user could never get rid of the badge.
    return false
  }
}

function subscribe(onChange: () => void) {
  for (const event of EVENTS) addEventListener(event, onChange)
  return () => {
    for (const event of EVENTS) removeEventListener(event, onChange)
  }
}

/**
 * Returns whether the release notes are unread, and a function that marks them as read. `scope` is the `username`. The
 * sign-in pages pass none, because they do not know the user.
 */
export function useNovedadesUnread(scope?: string | null) {
  const key = `brivok.novedades.v${NOVEDADES_VERSION}${scope ? `.${scope}` : ''}`
  const hayNuevas = useSyncExternalStore(subscribe, () => isUnread(key))
  const marcarVistas = useCallback(() => {
    localStore.set(key, '1')
    dispatchEvent(new Event(READ_EVENT))
  }, [key])
  return { hayNuevas, marcarVistas }
}
