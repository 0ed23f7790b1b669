import type { ComponentProps } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'

type Props = ComponentProps<'button'> & { refetching: boolean; onClick: () => unknown }

/** A button to refetch data. It is not `disabled` while refetching, because it would lose keyboard focus. */
export const RefetchButton = ({ refetching, onClick, children, ...button }: Props) => (
  <ActionButton type="button" {...button} aria-disabled={refetching} onClick={() => refetching || onClick()}>
    <ArrowPathIcon className={refetching ? 'animate-spin' : undefined} />
    {children}
  </ActionButton>
)
