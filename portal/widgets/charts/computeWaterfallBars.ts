import type { WaterfallStep } from '#core/api/widgetRecords.ts'

const MIN_WIDTH_PERCENT = 0.6

function barKind({ valor, tipo }: WaterfallStep) {
  if (tipo === 'diferencia') return 'dif'
  return (valor ?? 0) < 0 ? 'menos' : 'mas'
}

type Total = { clave: string; valor: number }

/**
 * Returns the bars from the gross to the net amount. `left` and `width` are percentages of the row. The last bar shows
 * the given net amount, even if the steps do not add up to it.
 */
export function computeWaterfallBars(gross: Total, steps: WaterfallStep[], net: Total) {
  const totalBar = (total: Total) => ({ ...total, kind: 'total' as const, start: 0, end: total.valor })
  let runningTotal = gross.valor
  const stepBars = steps.map((step) => {
    const start = runningTotal
    runningTotal += step.valor ?? 0
    return { clave: step.clave, valor: step.valor, kind: barKind(step), start, end: runningTotal } as const
  })
  const rows = [totalBar(gross), ...stepBars, totalBar(net)]
  const ends = rows.flatMap(({ start, end }) => [start, end])
  const low = Math.min(...ends)
  const span = Math.max(...ends) - low || 1
  return rows.map(({ start, end, ...row }) => {
    const width = Math.max(MIN_WIDTH_PERCENT, (Math.abs(end - start) / span) * 100)
    return { ...row, width, left: Math.min(((Math.min(start, end) - low) / span) * 100, 100 - width) }
  })
}
