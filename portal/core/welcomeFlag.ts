import { localStore } from '#base/storage.ts'

const welcomeKey = (username: string) => `brivok.bienvenida.v2.${username}`

/** Whether the user has seen the welcome tour. True if storage cannot be read, or it would appear at every start. */
export function welcomeSeen(username: string): boolean {
  try {
    return localStorage.getItem(welcomeKey(username)) === '1'
  } catch {
    return true
  }
}

export const markWelcomeSeen = (username: string) => localStore.set(welcomeKey(username), '1')
