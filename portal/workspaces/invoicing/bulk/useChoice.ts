import { useState } from 'react'

/** The record that a list has chosen. Every choice has a `key` of its own, also a second one of the same record. */
export function useChoice(initialId?: string | null) {
  const [{ id, key }, setChoice] = useState({ id: initialId || undefined, key: 0 })
  const choose = (next: string | undefined) => setChoice((before) => ({ id: next, key: before.key + 1 }))
  return { id, key, choose }
}

export type Choice = ReturnType<typeof useChoice>
