import type { ComponentProps } from 'react'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { useOptimisticValue } from '../data/useControls.ts'

/**
 * A `SearchBox` for text that is kept in the state of a whole page or workspace. It shows each key press at once,
 * without waiting for that page to re-render.
 */
export function ListSearch({ value, onChange, ...box }: ComponentProps<typeof SearchBox>) {
  const [typed, type] = useOptimisticValue(value, onChange)
  return <SearchBox {...box} value={typed} onChange={type} />
}
