import type { ComponentProps } from 'react'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { LoadingText, SMALL_STATE } from '../parts/smallStates.tsx'

type Props<Data> = ComponentProps<typeof ScreenState<Data>> & { loadingText?: string }

/** Shows a query's state in the size of a card. Without `waiting` or `loading`, it shows nothing while loading. */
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
