import type { DesignChannel, DesignLayer } from '#core/api/visualizationRecords.ts'
import { axisOf, dateFormat, scaleOf, shortNumbers } from './axes.ts'
import { THEME_COLOURS } from './chartLook.ts'
import type { SpecContext } from './specContext.ts'
import { compact } from './validateDesign.ts'

const NUMBER_FORMATS = { money: ',.2f', percent: '.1%', number: ',.2~f', date: undefined }
const SIZE_LEGEND = { tickCount: 3, direction: 'horizontal', columns: 3 }

function formatOf(context: SpecContext, { field, type, format }: DesignChannel) {
  // Without a format, the month would be in English.
  if (type === 'temporal') return dateFormat(context, field)
  return format && !context.rows.some((row) => typeof row[field] === 'string') ? NUMBER_FORMATS[format] : undefined
}

function fieldOf(context: SpecContext, channel: DesignChannel) {
  const { field, type, title = field, sort } = channel
  return compact({ field, type, title, format: formatOf(context, channel), sort })
}

function encodingOf(context: SpecContext, mark: DesignLayer['mark'], name: string, channel: DesignChannel) {
  const field = fieldOf(context, channel)
  const quantitative = channel.type === 'quantitative'
  if (name === 'x' || name === 'y') {
    const [axis, scale] = [axisOf(context, name, channel), scaleOf(context, name, channel)]
    return compact({ ...field, stack: quantitative ? null : undefined, axis, scale })
  }
  if (name === 'x2' || name === 'y2') return compact({ ...field, type: undefined })
  if (name === 'color') {
    if (!quantitative) return { ...field, legend: { title: null, symbolOpacity: 1 } }
    const scheme = context.design.palette === 'warm' ? 'oranges' : 'tealblues'
    return { ...field, scale: { scheme }, legend: shortNumbers(channel) }
  }
  if (name !== 'size') return field
  // Vega's own symbols are black, even in the dark theme.
  const legend = { ...SIZE_LEGEND, ...shortNumbers(channel), symbolFillColor: THEME_COLOURS[context.theme].label }
  if (mark !== 'trail') return { ...field, scale: { range: [50, 1200] }, legend }
  const titleLimit = Math.max(120, context.width - 100)
  return {
    ...field,
    scale: { range: [1, 12] },
    legend: { ...SIZE_LEGEND, ...shortNumbers(channel), symbolType: 'stroke', title: field.title, titleLimit },
  }
}

export function encodingsOf(context: SpecContext, { mark, encoding }: DesignLayer) {
  const channels = Object.entries(encoding)
  const byField = new Map(channels.map(([, channel]) => [channel.field, fieldOf(context, channel)]))
  return {
    ...Object.fromEntries(channels.map(([name, channel]) => [name, encodingOf(context, mark, name, channel)])),
    tooltip: [...byField.values()],
  }
}
