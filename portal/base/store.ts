import { useSyncExternalStore } from 'react'

export type Store<T> = {
  get(): T
  set(value: T): void
  update(change: (value: T) => T): void
  subscribe(listener: () => void): () => void
}

/**
 * Keeps a value outside of React, so that it survives when screens unmount. Listeners are called when it is replaced,
 * not when it is mutated.
 */
export function createStore<T>(initial: T): Store<T> {
  let current = initial
  const listeners = new Set<() => void>()
  function set(value: T) {
    if (Object.is(value, current)) return
    current = value
    for (const listener of [...listeners]) listener()
  }
  return {
    get: () => current,
    set,
    update: (change) => set(change(current)),
    subscribe(listener) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
  }
}

/** `select` must return an existing part of the state. If it built a new object, React would re-render endlessly. */
export function useStore<T, Picked = T>(store: Store<T>, select?: (value: T) => Picked): Picked {
  return useSyncExternalStore(store.subscribe, () => (select ? select(store.get()) : (store.get() as never)))
}
