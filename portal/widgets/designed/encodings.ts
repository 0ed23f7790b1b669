import type { DesignChannel, DesignLayer } from '#core/api/visualizationRecords.ts'
import { buildAxis, buildScale, dateFormatOf, shortNumberLabelOptions } from './axes.ts'
import { buildNameScale } from './rowOrder.ts'
import type { SpecContext } from './specContext.ts'
import { omitUndefined } from './validateDesign.ts'
import { THEME_COLORS } from './vegaTheme.ts'

const NUMBER_FORMATS = { money: ',.2f', percent: '.1%', number: ',.2~f', date: undefined }
const SIZE_LEGEND = { tickCount: 3, direction: 'horizontal', columns: 3 }

function formatOfChannel(context: SpecContext, { field, type, format }: DesignChannel) {
  // Without a format, Vega would write the month in English.
  if (type === 'temporal') return dateFormatOf(context, field)
  return format && !context.rows.some((row) => typeof row[field] === 'string') ? NUMBER_FORMATS[format] : undefined
}

function buildCommonChannelOptions(context: SpecContext, channel: DesignChannel) {
  const { field, type, title = field, sort } = channel
  return omitUndefined({ field, type, title, format: formatOfChannel(context, channel), sort })
}

function buildEncoding(context: SpecContext, mark: DesignLayer['mark'], name: string, channel: DesignChannel) {
  const field = buildCommonChannelOptions(context, channel)
  const quantitative = channel.type === 'quantitative'
  if (name === 'x' || name === 'y') {
    const axis = buildAxis(context, name, channel)
    const scale = buildNameScale(context, channel) ?? buildScale(context, name, channel)
    return omitUndefined({ ...field, stack: quantitative ? null : undefined, axis, scale })
  }
  if (name === 'x2' || name === 'y2') return omitUndefined({ ...field, type: undefined })
  if (name === 'color') {
    if (!quantitative) return { ...field, legend: { title: null, symbolOpacity: 1 } }
    const scheme = context.design.palette === 'warm' ? 'oranges' : 'tealblues'
    return { ...field, scale: { scheme }, legend: shortNumberLabelOptions(channel) }
  }
  if (name !== 'size') return field
  // Set a color, because Vega's default symbols are black even in the dark theme.
  const legend = {
    ...SIZE_LEGEND,
    ...shortNumberLabelOptions(channel),
    symbolFillColor: THEME_COLORS[context.theme].label,
  }
  if (mark !== 'trail') return { ...field, scale: { range: [50, 1200] }, legend }
  const titleLimit = Math.max(120, context.width - 100)
  return {
    ...field,
    scale: { range: [1, 12] },
    legend: {
      ...SIZE_LEGEND,
      ...shortNumberLabelOptions(channel),
      symbolType: 'stroke',
      title: field.title,
      titleLimit,
    },
  }
}

export function buildEncodings(context: SpecContext, { mark, encoding }: DesignLayer) {
  const channels = Object.entries(encoding)
  const byField = new Map(channels.map(([, channel]) => [channel.field, buildCommonChannelOptions(context, channel)]))
  return {
    ...Object.fromEntries(channels.map(([name, channel]) => [name, buildEncoding(context, mark, name, channel)])),
    tooltip: [...byField.values()],
  }
}
