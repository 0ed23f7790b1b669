import { createStore, useStore } from '#base/store.ts'

/** The room that a page's own padding already keeps for the docked assistant's bare composer. */
const COMPOSER_HEIGHT = 96

export const dockHeight = createStore(0)

/** Ends a page that docks the assistant, so that its last lines can scroll above whatever the dock has unfolded. */
export function DockRoom() {
  const height = Math.max(0, useStore(dockHeight) - COMPOSER_HEIGHT)
  return <div style={{ height }} className="print:hidden" />
}
