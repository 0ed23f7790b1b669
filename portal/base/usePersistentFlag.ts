import { useState } from 'react'
import { localStore } from './storage.ts'

/**
 * Keeps a yes-or-no choice in the browser, so that it survives a reload. Name a new key like
 * `brivok.sidebar.chats.collapsed`.
 */
export function usePersistentFlag(key: string, fallback: boolean): [flag: boolean, toggle: () => void] {
  const [flag, setFlag] = useState(() => {
    const stored = localStore.get(key)
    return stored === null ? fallback : stored === '1'
  })
  function toggle() {
    localStore.set(key, flag ? '0' : '1')
    setFlag(!flag)
  }
  return [flag, toggle]
}
