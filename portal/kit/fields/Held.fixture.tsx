/*
 * Keeps a sample control's value in React state and passes it with its setter to a render
 * function; a responsive grid lays several samples out.
 */
import { type ReactNode, useState } from 'react'

type Props<Value> = { start: Value; children: (held: { value: Value; onChange: (value: Value) => void }) => ReactNode }

/** Holds a control's value, as its form would. */
export function Held<Value>({ start, children }: Props<Value>) {
  // `start` counts only on the first render; changing it later does not reset the value.
  const [value, onChange] = useState(start)
  return children({ value, onChange })
}

export const Row = ({ children }: { children: ReactNode }) => (
  <div className="grid grid-cols-[repeat(auto-fill,minmax(220px,1fr))] gap-4">{children}</div>
)
