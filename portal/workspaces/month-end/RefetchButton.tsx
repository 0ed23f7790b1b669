import type { ComponentProps } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'

type Props = ComponentProps<'button'> & { refetching: boolean; onClick: () => unknown }

/** Not `disabled` while it reads, which would drop the focus. */
export const RefetchButton = ({ refetching, onClick, children, ...button }: Props) => (
  <ActionButton type="button" {...button} aria-disabled={refetching} onClick={() => refetching || onClick()}>
    <ArrowPathIcon className={refetching ? 'animate-spin' : undefined} />
    {children}
  </ActionButton>
)
