import type { ComponentProps } from 'react'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { useImmediateValue } from '../data/useControls.ts'

/**
 * A search box for workspaces that keep the typed text in their controls. It shows each key press at once, before the
 * workspace has re-rendered.
 */
export function ListSearch({ value, onChange, ...box }: ComponentProps<typeof SearchBox>) {
  const [typed, type] = useImmediateValue(value, onChange)
  return <SearchBox {...box} value={typed} onChange={type} />
}
