import { type ComponentType, type CSSProperties, type ReactNode, useEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import { runWhenIdle } from '#base/runWhenIdle.ts'
import { useElementSize } from '#base/useElementSize.ts'
import { useInView } from '#base/useInView.ts'
import { classNames } from '#core/ui/classNames.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { ChartShape } from '#kit/loading/skeletonShapes.tsx'
import { queueChartRender } from './queueChartRender.ts'
import './charts.css'

export type PlotSize = { width: number; height: number }

type Props<PlotProps> = {
  /**
   * A `lazyComponent` that renders the chart. It must be lazy, because it imports the chart library, which is large.
   */
  plot: ComponentType<PlotProps & PlotSize> & { preload: () => Promise<void> }
  props: NoInfer<PlotProps>
  /** Either `className` or `style` must set the height of the frame. */
  className?: string
  style?: CSSProperties
  /** Shown until the plot has rendered. By default, a skeleton of columns. */
  placeholder?: ReactNode
}

const COLUMNS = <ChartShape className="h-full" />

/**
 * Reserves the space of a chart, and renders its plot when that space is near the visible area. Charts render one at a
 * time.
 */
export function ChartFrame<PlotProps>({
  plot: Plot,
  props,
  className,
  style,
  placeholder = COLUMNS,
}: Props<PlotProps>) {
  const [frame, near] = useInView()
  const [box, { width, height }] = useElementSize()
  const [renderedPlot, setRenderedPlot] = useState<ReactNode>()

  useEffect(() => {
    if (!width) return
    const renderPlot = () => setRenderedPlot(<Plot {...props} width={width} height={height} />)
    const cleanup = new AbortController()
    const { signal } = cleanup
    window.addEventListener('beforeprint', () => flushSync(renderPlot), { signal })
    if (near)
      Plot.preload().then(() => signal.aborted || signal.addEventListener('abort', queueChartRender(renderPlot)))
    // Load the plot's code while the browser is idle. Printing also renders charts to which the user never scrolled,
    // and cannot wait for their code.
    else signal.addEventListener('abort', runWhenIdle(Plot.preload))
    return () => cleanup.abort()
  }, [Plot, props, near, width, height])

  return (
    <div ref={frame} style={style} className={classNames('chart-frame relative', className)}>
      <div ref={box} className="absolute inset-0">
        <ErrorBoundary loading={placeholder} resetKey={renderedPlot}>
          {renderedPlot ?? placeholder}
        </ErrorBoundary>
      </div>
    </div>
  )
}
