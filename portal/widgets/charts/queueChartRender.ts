import { afterNextPaint } from '#base/afterNextPaint.ts'

const waiting = new Set<() => void>()
let isRendering = false

function renderNext() {
  const [render] = waiting
  isRendering = Boolean(render)
  if (!render) return
  waiting.delete(render)
  afterNextPaint(renderNext)
  render()
}

/**
 * Renders one chart per frame, so that a page with many of them still reacts to clicks. Returns a function that
 * cancels.
 */
export function queueChartRender(draw: () => void): () => void {
  waiting.add(draw)
  if (!isRendering) renderNext()
  return () => waiting.delete(draw)
}
