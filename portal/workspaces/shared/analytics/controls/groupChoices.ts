import type { NamedGroup } from '#core/api/analyticRecords.ts'
import { CreditCardIcon, Squares2X2Icon, StoreIcon } from '#locale/brivokUiIcons.ts'

/** The breakdowns by store, card and platform, for a `ViewSwitch`. */
export const GROUP_VIEWS = [
  { value: 'sucursal', text: 'an.by_store', icon: StoreIcon },
  { value: 'tarjeta', text: 'an.by_card', icon: CreditCardIcon },
  { value: 'plataforma', text: 'an.by_platform', icon: Squares2X2Icon },
] as const

/** The filters that are set by clicking a row of these breakdowns, for `ActiveFilterChips`. */
export const GROUP_FILTER_CHIPS = [
  { id: 'sucursal', text: 'an.store', icon: StoreIcon },
  { id: 'tarjeta', text: 'an.card', icon: CreditCardIcon },
  { id: 'plataforma', text: 'an.platform', icon: Squares2X2Icon },
] as const

type Translate<Key> = (text: Key) => string

/** Adds a translated `label` to each view. */
export const addTranslatedLabels = <View extends { text: string }>(
  views: readonly View[],
  t: Translate<View['text']>,
) => views.map((view) => ({ ...view, label: t(view.text) }))

/**
 * Returns the chips for `ActiveFilterChips`, one for each filter. The `name` of a chip is the chosen group, for example
 * a store, or undefined if the filter is not set.
 */
export const buildActiveFilterChips = <Filter extends { id: string; text: string }>(
  filters: readonly Filter[],
  controls: Partial<Record<NoInfer<Filter['id']>, NamedGroup>>,
  t: Translate<Filter['text']>,
) => filters.map((filter) => ({ ...filter, label: t(filter.text), name: controls[filter.id as Filter['id']]?.nombre }))
