import { useQuery } from '@tanstack/react-query'
import type { WidgetKind } from '#core/api/boardRecords.ts'
import { path, withQuery } from '#core/api/path.ts'
import { boardQuery } from '#core/queries.ts'

/**
 * Returns the URL of the first section with such a widget. Undefined while the board is loading, or if there is none.
 */
export function useWidgetUrl(kind: WidgetKind, enabled = true): string | undefined {
  const { data: sections = [] } = useQuery({ ...boardQuery, staleTime: 60_000, enabled })
  const [url] = sections.flatMap(({ id, widgets }) => {
    const widget = widgets.find(({ tipo }) => tipo === kind)
    return widget ? withQuery(path`/s/${id}`, { vista: widget.pestana }) : []
  })
  return url
}
