import type { ComponentProps } from 'react'
import { EmptyState, ScreenState, STANDALONE_CARD } from '#kit/loading/ScreenState.tsx'

type Props<Data> = Pick<ComponentProps<typeof ScreenState<Data>>, 'query' | 'children'> & { loading: string }

/** `ScreenState` for details that consist of several cards. It shows loading and errors in a card too. */
export function DetailState<Data>({ loading, ...state }: Props<Data>) {
  return (
    <ScreenState
      {...state}
      keepsData
      loading={<EmptyState className={STANDALONE_CARD}>{loading}</EmptyState>}
      className={STANDALONE_CARD}
    />
  )
}
