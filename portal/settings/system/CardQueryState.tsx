import type { ComponentProps } from 'react'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { LoadingText, SMALL_STATE } from '../parts/smallStates.tsx'

type Props<Data> = ComponentProps<typeof ScreenState<Data>> & { waiting?: string }

/** `ScreenState` at the size of a card. Without `waiting` or `loading` it waits in silence. */
export function CardQueryState<Data>({ waiting, ...props }: Props<Data>) {
  return (
    <ScreenState
      loading={waiting ? <LoadingText>{waiting}</LoadingText> : null}
      retryLabel="Volver a intentar"
      className={SMALL_STATE}
      {...props}
    />
  )
}
