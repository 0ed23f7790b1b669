import type { SectionFilters } from '#core/api/boardRecords.ts'
import { filledFilters } from '#kit/sections/storedFilters.ts'
import type { WidgetBodyProps } from './lazyKind.tsx'

export type WorkspaceProps<Data> = {
  /** The first page of the widget's data, with all controls of the workspace in their initial state. */
  d?: Data
  /**
   * The filters to which `d` belongs. While the card loads data for other filters, these are still the old ones.
   */
  filtros?: SectionFilters
  /** Whether the workspace must not send requests. */
  preview?: boolean
}

/**
 * Returns the props of a workspace whose data is in the payload under the name of its kind. The source of the widget
 * adds the filters that the section leaves open, so that later requests are still about the widget's store or period.
 */
export function workspaceProps({
  w: widget,
  d: payload,
  filtros = {},
  preview,
}: WidgetBodyProps): WorkspaceProps<never> {
  const { sociedad, plataforma, comercio, tarjeta, tipo_fecha, periodo, desde, hasta } = filledFilters(widget.fuente)
  const period = filtros.periodo || filtros.desde || filtros.hasta ? {} : { periodo, desde, hasta }
  return {
    d: (payload[widget.tipo] ?? undefined) as never,
    filtros: filledFilters({ sociedad, plataforma, comercio, tarjeta, tipo_fecha, ...period, ...filtros }),
    preview,
  }
}
