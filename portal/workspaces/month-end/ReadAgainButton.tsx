/*
 * A button for reading again that spins its icon and ignores clicks while `reading` is true,
 * because `aria-disabled` alone does not stop them. `onClick` is called without the event.
 */
import type { ComponentProps } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'

type Props = ComponentProps<'button'> & { reading: boolean; onClick: () => unknown }

/** Not `disabled` while it reads, which would drop the focus. */
export const ReadAgainButton = ({ reading, onClick, children, ...button }: Props) => (
  <ActionButton type="button" {...button} aria-disabled={reading} onClick={() => reading || onClick()}>
    <ArrowPathIcon className={reading ? 'animate-spin' : undefined} />
    {children}
  </ActionButton>
)
