import { useState } from 'react'
import { localStore } from '#base/storage.ts'

/**
 * Remembers whether the user has hidden a chart. Call this in the workspace, not in the view, so that the choice
 * survives a change of view even if the browser cannot store it.
 */
export function useChartVisibility(storageKey: string) {
  const [shown, setShown] = useState(() => localStore.get(storageKey) !== '0')
  function toggle() {
    localStore.set(storageKey, shown ? '0' : '1')
    setShown(!shown)
  }
  return { shown, toggle }
}

export type ChartVisibility = ReturnType<typeof useChartVisibility>
