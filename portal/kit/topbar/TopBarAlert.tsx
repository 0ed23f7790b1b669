import type { ReactNode } from 'react'
import { ActionLine } from '../actions/ActionLine.tsx'

type Props = { children: ReactNode; onDismiss(): void }

/** The error message of an action in the top bar. It is shown below the right end of the top bar. */
export function TopBarAlert({ children, onDismiss }: Props) {
  return (
    <ActionLine
      error={children}
      dismiss={onDismiss}
      className="absolute top-full right-3 mt-1.5 max-w-[min(360px,100vw-24px)] shadow-float"
    />
  )
}
