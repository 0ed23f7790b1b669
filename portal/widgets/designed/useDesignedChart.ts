import { useEffect, useRef, useState } from 'react'
import { useElementWidth } from '#base/useElementSize.ts'
import { isRecord } from '#base/values.ts'
import { retryableImport } from '#core/retryableImport.ts'
import { useChartTheme } from '#core/theme/useThemeId.ts'
import type { RenderedChart } from './renderChart.ts'

const loadRenderer = retryableImport(() => import('./renderChart.ts'))

const MAX_IGNORED_CHANGE = 8

/** Returns the width of an element. Ignores changes of a few pixels, so that the chart does not re-render for them. */
function useStableWidth() {
  const [box, measured] = useElementWidth()
  const [width, setWidth] = useState(0)
  if (measured > 0 && Math.abs(measured - width) > MAX_IGNORED_CHANGE) setWidth(measured)
  return [box, width] as const
}

/**
 * Renders the chart into the element `stage`, as wide as the element `box`. To avoid flicker, the previous chart stays
 * until the new one is complete.
 */
export function useDesignedChart(design: unknown, rows: unknown[]) {
  const theme = useChartTheme()
  const [box, width] = useStableWidth()
  const stage = useRef<HTMLDivElement>(null)
  const shown = useRef<RenderedChart>(undefined)
  const [state, setState] = useState<'preparing' | 'drawn' | 'failed'>('preparing')
  const [tooltip, setTooltip] = useState<Record<string, unknown>>()

  useEffect(() => {
    if (!width) return
    let isNewest = true
    const onTooltip = (value: unknown) => setTooltip(isRecord(value) ? value : undefined)

    function show(chart?: RenderedChart) {
      if (!isNewest) return chart?.release()
      shown.current?.release()
      shown.current = chart
      stage.current?.replaceChildren(...(chart ? [chart.element] : []))
      setTooltip(undefined)
      setState(chart ? 'drawn' : 'failed')
    }

    setState((before) => (before === 'failed' ? 'preparing' : before))
    loadRenderer()
      .then(({ renderChart }) => (isNewest ? renderChart([design, rows, width, theme], onTooltip) : undefined))
      .then(show, () => show())
    return () => {
      isNewest = false
    }
  }, [design, rows, width, theme])

  useEffect(() => () => shown.current?.release(), [])

  return { box, stage, state, tooltip }
}
