import type { SectionFilters } from '#core/api/boardRecords.ts'
import { withoutEmptyFilters } from '#kit/sections/storedFilters.ts'
import type { WidgetBodyProps } from './lazyKind.tsx'

export type WorkspaceProps<Data> = {
  /** The first page, fetched by the widget card. It is valid until the user changes a control of the workspace. */
  d?: Data
  /**
   * The filters with which `d` was fetched. While the card fetches data for new filters, these are still the old ones.
   */
  filtros?: SectionFilters
  /** Whether the workspace must not send requests. */
  preview?: boolean
}

/**
 * Returns the props for a workspace. Its data is in the field of the payload that has the name of the widget's kind. If
 * the section has no filter for the store or period, for example, the one of the widget's source applies.
 */
export function workspaceProps({
  w: widget,
  d: payload,
  filtros = {},
  preview,
}: WidgetBodyProps): WorkspaceProps<never> {
  const { sociedad, plataforma, comercio, tarjeta, tipo_fecha, periodo, desde, hasta } = withoutEmptyFilters(
    widget.fuente,
  )
  const period = filtros.periodo || filtros.desde || filtros.hasta ? {} : { periodo, desde, hasta }
  return {
    d: (payload[widget.tipo] ?? undefined) as never,
    filtros: withoutEmptyFilters({ sociedad, plataforma, comercio, tarjeta, tipo_fecha, ...period, ...filtros }),
    preview,
  }
}
