import type { ComponentProps } from 'react'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { useImmediateValue } from '../data/useControls.ts'

/** The search box of a workspace that keeps what is typed among its controls: a key waits for nothing but the box. */
export function ListSearch({ value, onChange, ...box }: ComponentProps<typeof SearchBox>) {
  const [typed, type] = useImmediateValue(value, onChange)
  return <SearchBox {...box} value={typed} onChange={type} />
}
