import type { ComponentProps } from 'react'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'

type Props<Data> = Pick<ComponentProps<typeof ScreenState<Data>>, 'query' | 'children'> & { loading: string }

/** `ScreenState` for details that consist of several cards. It shows loading and errors in a card too. */
export function DetailState<Data>({ loading, ...state }: Props<Data>) {
  return (
    <ScreenState
      {...state}
      keepsData
      loading={<TableSkeleton label={loading} cols={4} className="rounded-card" />}
      className="rounded-card border bg-surface"
    />
  )
}
