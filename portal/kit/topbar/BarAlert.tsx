import type { ReactNode } from 'react'
import { ActionLine } from '../actions/ActionLine.tsx'

/** A failure of one of the bar's controls, in a box under its right end. */
export function BarAlert({ children, onDismiss }: { children: ReactNode; onDismiss(): void }) {
  return (
    <ActionLine
      error={children}
      dismiss={onDismiss}
      className="absolute top-full right-3 mt-1.5 max-w-[min(360px,100vw-24px)] shadow-float"
    />
  )
}
