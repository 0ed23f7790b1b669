import type { NamedGroup } from '#core/api/analyticRecords.ts'
import { CreditCardIcon, Squares2X2Icon, StoreIcon } from '#locale/brivokUiIcons.ts'

/** The three breakdowns, for a `ViewSwitch`. */
export const GROUP_VIEWS = [
  { value: 'sucursal', text: 'an.by_store', icon: StoreIcon },
  { value: 'tarjeta', text: 'an.by_card', icon: CreditCardIcon },
  { value: 'plataforma', text: 'an.by_platform', icon: Squares2X2Icon },
] as const

/** The drills that are set by clicking a row of these breakdowns, for `DrillChips`. */
export const GROUP_DRILLS = [
  { id: 'sucursal', text: 'an.store', icon: StoreIcon },
  { id: 'tarjeta', text: 'an.card', icon: CreditCardIcon },
  { id: 'plataforma', text: 'an.platform', icon: Squares2X2Icon },
] as const

type Translate<Key> = (text: Key) => string

/** Adds to each view its translated `label`. */
export const translateViews = <View extends { text: string }>(views: readonly View[], t: Translate<View['text']>) =>
  views.map((view) => ({ ...view, label: t(view.text) }))

/**
 * Returns the chips for `DrillChips`, one for each drill. The `name` of a chip is that of the group chosen in
 * `controls`, for example the store. It is undefined if none is chosen.
 */
export const drillChips = <Drill extends { id: string; text: string }>(
  drills: readonly Drill[],
  controls: Partial<Record<NoInfer<Drill['id']>, NamedGroup>>,
  t: Translate<Drill['text']>,
) => drills.map((drill) => ({ ...drill, label: t(drill.text), name: controls[drill.id as Drill['id']]?.nombre }))
