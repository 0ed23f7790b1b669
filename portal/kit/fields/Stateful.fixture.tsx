import { type ReactNode, useState } from 'react'

type Props<Value> = {
  initial: Value
  children: (state: { value: Value; onChange: (value: Value) => void }) => ReactNode
}

/** Keeps the value of a control in state, as a form would. */
export function Stateful<Value>({ initial, children }: Props<Value>) {
  const [value, onChange] = useState(initial)
  return children({ value, onChange })
}

export const SampleFieldGrid = ({ children }: { children: ReactNode }) => (
  <div className="grid grid-cols-[repeat(auto-fill,minmax(220px,1fr))] gap-4">{children}</div>
)
