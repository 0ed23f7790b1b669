import type { ComponentProps } from 'react'

export const TEXT_LINK =
  'touch-target shrink-0 whitespace-nowrap rounded-sm font-semibold text-accent text-compact hover:underline print:hidden'

/** Leads elsewhere within the page, and looks like the links that leave it. */
export const TextButton = (props: ComponentProps<'button'>) => <button type="button" className={TEXT_LINK} {...props} />
