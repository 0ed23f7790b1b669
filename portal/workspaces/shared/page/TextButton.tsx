import type { ComponentProps } from 'react'

export const TEXT_LINK =
  'touch-target shrink-0 whitespace-nowrap rounded-sm font-semibold text-accent text-compact hover:underline print:hidden'

/** A button that looks like a link. It opens something within the page. */
export const TextButton = (props: ComponentProps<'button'>) => <button type="button" className={TEXT_LINK} {...props} />
