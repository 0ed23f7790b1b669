import { CreditCardIcon, Squares2X2Icon, StoreIcon } from '#locale/brivokUiIcons.ts'

/** The three breakdowns, for a `ViewSwitch`. */
export const GROUP_VIEWS = [
  { value: 'sucursal', text: 'an.by_store', icon: StoreIcon },
  { value: 'tarjeta', text: 'an.by_card', icon: CreditCardIcon },
  { value: 'plataforma', text: 'an.by_platform', icon: Squares2X2Icon },
] as const

/** The drills that their rows set, for `DrillChips`. */
export const GROUP_DRILLS = [
  { id: 'sucursal', text: 'an.store', icon: StoreIcon },
  { id: 'tarjeta', text: 'an.card', icon: CreditCardIcon },
  { id: 'plataforma', text: 'an.platform', icon: Squares2X2Icon },
] as const
