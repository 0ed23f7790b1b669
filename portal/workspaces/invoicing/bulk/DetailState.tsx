import type { ComponentProps } from 'react'
import { EmptyState, ScreenState, STANDALONE_CARD } from '#kit/loading/ScreenState.tsx'

type Props<Data> = Pick<ComponentProps<typeof ScreenState<Data>>, 'query' | 'children'> & { loading: string }

/** Like `ScreenState`, but shows the loading text and errors inside a card. */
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
