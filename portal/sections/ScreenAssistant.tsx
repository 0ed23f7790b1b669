import type { StaleKeys } from '#core/cacheKeys.ts'

type Props = {
  /** The screen's word, under which it also describes what it shows (`useScreenDescription`). */
  section: string
  titulo: string
  /** What goes stale when the assistant writes. */
  queryKeys?: StaleKeys
  /** Goes stale too, beside `queryKeys` or their default. */
  alsoRefresh?: StaleKeys
}

/** Marks where a screen docks its assistant. The docked assistant is not built yet, so nothing is drawn. */
export function ScreenAssistant(_props: Props) {
  return null
}
