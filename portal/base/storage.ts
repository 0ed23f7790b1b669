import { parseJson } from './values.ts'

/**
 * Web storage may be full, disabled or absent: a failed read finds nothing, a failed write answers false, and what it was
 * to keep lasts as long as the page.
 */
function guarded(area: () => Storage) {
  const refused = new Map<string, string>()
  function attempt<T>(action: (storage: Storage) => T, fallback: T): T {
    try {
      return action(area())
    } catch {
      return fallback
    }
  }
  const get = (key: string) => refused.get(key) ?? attempt((storage) => storage.getItem(key), null)
  function set(key: string, value: string) {
    refused.delete(key)
    const kept = attempt((storage) => {
      storage.setItem(key, value)
      return true
    }, false)
    if (!kept) refused.set(key, value)
    return kept
  }
  return {
    get,
    set,
    remove(key: string) {
      refused.delete(key)
      attempt((storage) => storage.removeItem(key), undefined)
    },
    /** Drops what only this page holds, and leaves the storage as it is. */
    forgetRefused(start: string) {
      for (const key of refused.keys()) if (key.startsWith(start)) refused.delete(key)
    },
    getJson: (key: string): unknown => parseJson(get(key) ?? 'null') ?? null,
    setJson: (key: string, value: unknown) => set(key, JSON.stringify(value)),
    keys: () => [
      ...new Set([
        ...refused.keys(),
        ...attempt((storage) => Array.from({ length: storage.length }, (_, index) => storage.key(index) ?? ''), []),
      ]),
    ],
  }
}

export const localStore = guarded(() => localStorage)
export const sessionStore = guarded(() => sessionStorage)
