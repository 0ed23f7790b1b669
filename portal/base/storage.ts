import { parseJson } from './values.ts'

/**
 * Web storage may be full, disabled or missing. If a read fails, `get` returns null. If a write fails, `set` returns
 * false and keeps the value in memory until the page is closed.
 */
function createStorageWithFallback(getStorage: () => Storage) {
  const inMemory = new Map<string, string>()
  function attempt<T>(action: (storage: Storage) => T, fallback: T): T {
    try {
      return action(getStorage())
    } catch {
      return fallback
    }
  }
  const get = (key: string) => inMemory.get(key) ?? attempt((storage) => storage.getItem(key), null)
  function set(key: string, value: string) {
    inMemory.delete(key)
    const isStored = attempt((storage) => {
      storage.setItem(key, value)
      return true
    }, false)
    if (!isStored) inMemory.set(key, value)
    return isStored
  }
  return {
    get,
    set,
    remove(key: string) {
      inMemory.delete(key)
      attempt((storage) => storage.removeItem(key), undefined)
    },
    /** Removes the values that are kept only in memory and whose key has this prefix. Stored values stay. */
    removeFromMemory(prefix: string) {
      for (const key of inMemory.keys()) if (key.startsWith(prefix)) inMemory.delete(key)
    },
    getJson: (key: string): unknown => parseJson(get(key) ?? 'null') ?? null,
    setJson: (key: string, value: unknown) => set(key, JSON.stringify(value)),
    keys: () => [
      ...new Set([
        ...inMemory.keys(),
        ...attempt((storage) => Array.from({ length: storage.length }, (_, index) => storage.key(index) ?? ''), []),
      ]),
    ],
  }
}

export const localStore = createStorageWithFallback(() => localStorage)
export const sessionStore = createStorageWithFallback(() => sessionStorage)
