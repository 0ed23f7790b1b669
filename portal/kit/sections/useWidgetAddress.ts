import { useQuery } from '@tanstack/react-query'
import type { WidgetKind } from '#core/api/boardRecords.ts'
import { path, withQuery } from '#core/api/path.ts'
import { boardQuery } from '#core/queries.ts'

/** Where the first section that holds such a widget shows it. Nothing until the board is known, or where none does. */
export function useWidgetAddress(kind: WidgetKind, enabled = true): string | undefined {
  const { data: sections = [] } = useQuery({ ...boardQuery, staleTime: 60_000, enabled })
  const [address] = sections.flatMap(({ id, widgets }) => {
    const widget = widgets.find(({ tipo }) => tipo === kind)
    return widget ? withQuery(path`/s/${id}`, { vista: widget.pestana }) : []
  })
  return address
}
