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

/** Draws one chart between two frames, so that a page of many still answers a click. Gives back how to step out. */
export function queueChartRender(draw: () => void): () => void {
  waiting.add(draw)
  if (!running) next()
  return () => waiting.delete(draw)
}
