import type { SectionFilters } from '#core/api/boardRecords.ts'
import { filledFilters } from '#kit/sections/storedFilters.ts'
import type { WidgetBodyProps } from './lazyKind.tsx'

export type WorkspaceProps<Data> = {
  /** The first page, with every control of the workspace as it starts. */
  payload?: Data
  /** Exactly what `d` answers: while the card loads other filters, these are still the old ones. */
  filtros?: SectionFilters
  /** Nothing may be asked of the server. */
  preview?: boolean
}

/**
 * For a kind whose payload has the dataset under the kind's name. A widget made for one store or one period is still
 * about it when its workspace asks by itself, so its source fills in what the section leaves open.
 */
export function workspaceProps({ widget, payload, filtros = {}, preview }: WidgetBodyProps): WorkspaceProps<never> {
  const { sociedad, plataforma, comercio, tarjeta, tipo_fecha, periodo, desde, hasta } = filledFilters(widget.fuente)
  const period = filtros.periodo || filtros.desde || filtros.hasta ? {} : { periodo, desde, hasta }
  return {
    payload: (payload[widget.tipo] ?? undefined) as never,
    filtros: filledFilters({ sociedad, plataforma, comercio, tarjeta, tipo_fecha, ...period, ...filtros }),
    preview,
  }
}
