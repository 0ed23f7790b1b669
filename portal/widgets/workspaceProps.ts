import type { SectionFilters } from '#core/api/boardRecords.ts'
import { withoutEmptyFilters } from '#kit/sections/storedFilters.ts'
import type { WidgetBodyProps } from './lazyKindComponent.tsx'

export type WorkspaceProps<Data> = {
  /**
   * The first page of data, fetched by the widget card. It is valid until the user changes a control of the workspace.
   */
  d?: Data
  /**
   * The filters with which `d` was fetched. While the card is fetching data for new filters, these are still the
   * previous ones.
   */
  filtros?: SectionFilters
  /** If true, the workspace sends no requests. */
  preview?: boolean
}

/**
 * Returns the props for a workspace. Its data is in the payload's field that is named after the widget's kind. The
 * filters of the section take precedence over those of the widget.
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
