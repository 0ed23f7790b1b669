import type { ReactNode } from 'react'
import { ActionLine } from '../actions/ActionLine.tsx'

type Props = { children: ReactNode; mood?: 'error' | 'notice'; onDismiss(): void }

/** How one of the bar's controls fared, in a box under its right end. */
export function TopBarAlert({ children, mood = 'error', onDismiss }: Props) {
  return (
    <ActionLine
      {...{ [mood]: children }}
      dismiss={onDismiss}
      className="absolute top-full right-3 mt-1.5 max-w-[min(360px,100vw-24px)] shadow-float"
    />
  )
}
