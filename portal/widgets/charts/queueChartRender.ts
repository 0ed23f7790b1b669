import { runAfterNextPaint } from '#base/runAfterNextPaint.ts'

const waiting = new Set<() => void>()
let isRendering = false

function renderNextChart() {
  const [render] = waiting
  isRendering = Boolean(render)
  if (!render) return
  waiting.delete(render)
  runAfterNextPaint(renderNextChart)
  render()
}

/**
 * Calls `render` when it is this chart's turn. Only one chart renders per frame, so that a page with many charts still
 * reacts to clicks. Returns a function that removes the chart from the queue.
 */
export function queueChartRender(render: () => void): () => void {
  waiting.add(render)
  if (!isRendering) renderNextChart()
  return () => waiting.delete(render)
}
