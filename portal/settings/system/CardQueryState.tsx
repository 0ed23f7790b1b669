import type { ComponentProps } from 'react'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { LoadingText, SMALL_STATE } from '../parts/smallStates.tsx'

type Props<Data> = ComponentProps<typeof ScreenState<Data>> & { loadingText?: string }

/** A `ScreenState` for use inside a card. Shows nothing while loading, unless it gets `loadingText` or `loading`. */
export function CardQueryState<Data>({ loadingText, ...props }: Props<Data>) {
  return (
    <ScreenState
      loading={loadingText ? <LoadingText>{loadingText}</LoadingText> : null}
      retryLabel="Volver a intentar"
      className={SMALL_STATE}
      {...props}
    />
  )
}
