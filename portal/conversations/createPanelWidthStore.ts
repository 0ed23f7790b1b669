import { localStore } from '#base/storage.ts'
import { createStore, useStore } from '#base/store.ts'
import { clamp } from '#base/values.ts'

type Limits = { min: number; max: number; initial: number; largestStored?: number }

/** Creates the store for the width of a side panel in whole pixels. The width is saved under `key`. */
export function createPanelWidthStore(key: string, { min, max, initial, largestStored = Number.MAX_VALUE }: Limits) {
  const fitToLimits = (pixels: number) => clamp(Math.round(pixels), min, max)
  const stored = Number(localStore.get(key))
  const width = createStore(stored >= min && stored <= largestStored ? fitToLimits(stored) : initial)
  width.subscribe(() => localStore.set(key, String(width.get())))
  return {
    useWidth: () => useStore(width),
    setWidth(pixels: number) {
      if (Number.isFinite(pixels)) width.set(fitToLimits(pixels))
    },
  }
}
