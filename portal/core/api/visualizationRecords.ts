// A chart that the assistant designs. The design names columns and looks; the figures come with the widget's data.

export const MARKS = ['line', 'area', 'bar', 'point', 'rect', 'rule', 'text', 'tick', 'trail'] as const
export const CHANNELS = ['x', 'y', 'x2', 'y2', 'color', 'size', 'detail', 'text', 'order'] as const
export const COLUMN_TYPES = ['quantitative', 'temporal', 'nominal', 'ordinal'] as const
export const VALUE_FORMATS = ['money', 'number', 'percent', 'date'] as const
export const SORT_ORDERS = ['ascending', 'descending'] as const
export const INTERPOLATIONS = ['linear', 'step-before', 'step-after'] as const
export const PALETTE_NAMES = ['brand', 'teal', 'warm'] as const

type ChannelName = (typeof CHANNELS)[number]

export type DesignChannel = {
  field: string
  type: (typeof COLUMN_TYPES)[number]
  title?: string
  format?: (typeof VALUE_FORMATS)[number]
  /** Whether the scale must include zero. Default: true. */
  zero?: boolean
  sort?: (typeof SORT_ORDERS)[number]
}

export type DesignLayer = {
  mark: (typeof MARKS)[number]
  encoding: Partial<Record<ChannelName, DesignChannel>>
  title?: string
  color?: string
  opacity?: number
  strokeWidth?: number
  interpolate?: (typeof INTERPOLATIONS)[number]
}

export type VisualizationDesign = {
  /** The bottom layer comes first. */
  layers: DesignLayer[]
  height?: number
  /** Shows one small chart for each value of this column. */
  facet?: { field: string; title?: string }
  palette?: (typeof PALETTE_NAMES)[number]
  zoom?: boolean
}

export type VisualizationRow = Record<string, string | number | null>
