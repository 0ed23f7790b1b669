// Shared styles of the controls in the composer's toolbar.

export const CHOICE_BUTTON =
  'touch-target inline-flex h-8 min-w-8 items-center gap-1.5 rounded-full px-2.5 @max-sm:px-2 text-compact text-muted transition-colors not-disabled:hover:bg-hover not-disabled:hover:text-ink aria-expanded:bg-hover [&_svg]:size-3.75'

export const ACTION_BUTTON =
  'touch-target ml-1.5 grid size-9 shrink-0 place-items-center rounded-full bg-action text-white transition-colors not-disabled:hover:bg-action-hover'

export const MENU_ABOVE = { side: 'top', align: 'start', sideOffset: 8 } as const
