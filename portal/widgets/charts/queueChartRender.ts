import { afterNextPaint } from '#base/afterNextPaint.ts'

const waiting = new Set<() => void>()
let running = false

function next() {
  const [draw] = waiting
  running = Boolean(draw)
  if (!draw) return
  waiting.delete(draw)
  afterNextPaint(next)
  draw()
}

/**
 * Renders one chart per frame, so that a page with many of them still reacts to clicks. Returns a function that
 * cancels.
 */
export function queueChartRender(draw: () => void): () => void {
  waiting.add(draw)
  if (!running) next()
  return () => waiting.delete(draw)
}
