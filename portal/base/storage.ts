/** Web storage may be full, disabled or absent: a failed read finds nothing, a failed write answers false. */
function guarded(area: () => Storage) {
  function attempt<T>(action: (storage: Storage) => T, fallback: T): T {
    try {
      return action(area())
    } catch {
      return fallback
    }
  }
  const set = (key: string, value: string) =>
    attempt((storage) => {
      storage.setItem(key, value)
      return true
    }, false)
  return {
    get: (key: string) => attempt((storage) => storage.getItem(key), null),
    set,
    remove: (key: string) => attempt((storage) => storage.removeItem(key), undefined),
    getJson: (key: string): unknown => attempt((storage) => JSON.parse(storage.getItem(key) ?? 'null'), null),
    setJson: (key: string, value: unknown) => set(key, JSON.stringify(value)),
    keys: () =>
      attempt((storage) => Array.from({ length: storage.length }, (_, index) => storage.key(index) ?? ''), []),
  }
}

export const localStore = guarded(() => localStorage)
export const sessionStore = guarded(() => sessionStorage)
