import type { DesignChannel, DesignLayer } from '#core/api/visualizationRecords.ts'
import { axisOf, dateFormat, scaleOf, shortNumbers } from './axes.ts'
import { THEME_COLOURS } from './chartLook.ts'
import type { Drawing } from './drawing.ts'
import { compact } from './validateDesign.ts'

const NUMBER_FORMATS = { money: ',.2f', percent: '.1%', number: ',.2~f', date: undefined }
const SIZE_LEGEND = { tickCount: 3, direction: 'horizontal', columns: 3 }

function formatOf(drawing: Drawing, { field, type, format }: DesignChannel) {
  // Left without one, a date would come with its month in English.
  if (type === 'temporal') return dateFormat(drawing, field)
  return format && !drawing.rows.some((row) => typeof row[field] === 'string') ? NUMBER_FORMATS[format] : undefined
}

function fieldOf(drawing: Drawing, channel: DesignChannel) {
  const { field, type, title = field, sort } = channel
  return compact({ field, type, title, format: formatOf(drawing, channel), sort })
}

function encodingOf(drawing: Drawing, mark: DesignLayer['mark'], name: string, channel: DesignChannel) {
  const field = fieldOf(drawing, channel)
  const quantitative = channel.type === 'quantitative'
  if (name === 'x' || name === 'y') {
    const [axis, scale] = [axisOf(drawing, name, channel), scaleOf(drawing, name, channel)]
    return compact({ ...field, stack: quantitative ? null : undefined, axis, scale })
  }
  if (name === 'x2' || name === 'y2') return compact({ ...field, type: undefined })
  if (name === 'color') {
    if (!quantitative) return { ...field, legend: { title: null, symbolOpacity: 1 } }
    const scheme = drawing.design.palette === 'warm' ? 'oranges' : 'tealblues'
    return { ...field, scale: { scheme }, legend: shortNumbers(channel) }
  }
  if (name !== 'size') return field
  // The grammar's own symbols are black, also in the dark.
  const legend = { ...SIZE_LEGEND, ...shortNumbers(channel), symbolFillColor: THEME_COLOURS[drawing.theme].label }
  if (mark !== 'trail') return { ...field, scale: { range: [50, 1200] }, legend }
  const titleLimit = Math.max(120, drawing.width - 100)
  return {
    ...field,
    scale: { range: [1, 12] },
    legend: { ...SIZE_LEGEND, ...shortNumbers(channel), symbolType: 'stroke', title: field.title, titleLimit },
  }
}

export function encodingsOf(drawing: Drawing, { mark, encoding }: DesignLayer) {
  const channels = Object.entries(encoding)
  const byField = new Map(channels.map(([, channel]) => [channel.field, fieldOf(drawing, channel)]))
  return {
    ...Object.fromEntries(channels.map(([name, channel]) => [name, encodingOf(drawing, mark, name, channel)])),
    tooltip: [...byField.values()],
  }
}
