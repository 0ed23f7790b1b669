import { useState } from 'react'
import { localStore } from '#base/storage.ts'

/** Whether a chart is unfolded. Its workspace holds it, so that it outlasts a change of view where nothing can be stored. */
export function useChartVisibility(storageKey: string) {
  const [shown, setShown] = useState(() => localStore.get(storageKey) !== '0')
  function toggle() {
    localStore.set(storageKey, shown ? '0' : '1')
    setShown(!shown)
  }
  return { shown, toggle }
}

export type ChartVisibility = ReturnType<typeof useChartVisibility>
