import { localStore } from '#base/storage.ts'

const welcomeStorageKey = (username: string) => `brivok.bienvenida.v2.${username}`

/**
 * Whether the user has seen the welcome tour. True if the storage cannot be read: the tour would otherwise appear at
 * every start.
 */
export function welcomeSeen(username: string): boolean {
  try {
    return localStorage.getItem(welcomeStorageKey(username)) === '1'
  } catch {
    return true
  }
}

export const markWelcomeSeen = (username: string) => localStore.set(welcomeStorageKey(username), '1')
