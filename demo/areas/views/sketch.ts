import type { StudioCapture } from '#core/chat/streamEvents.ts'

const HEIGHTS = [38, 52, 44, 66, 58, 80, 72, 94, 84, 108]

/** Draws gray placeholders for a figure and a chart. They are transparent, so they fit both themes. */
function drawSketch(width: number) {
  const box = (x: number, y: number, w: number, h: number, r = 5) =>
    `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}"/>`
  const step = (width - 72) / HEIGHTS.length
  const shapes = [
    box(16, 16, width - 32, 84, 12),
    box(36, 34, 110, 10),
    box(36, 56, 170, 24),
    box(16, 114, width - 32, 190, 12),
    box(36, 132, 130, 10),
    ...HEIGHTS.map((height, index) => box(36 + index * step, 284 - height, step * 0.7, height, 4)),
  ]
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} 320" fill="#8a87a3" fill-opacity=".2">${shapes.join('')}</svg>`
  return `data:image/svg+xml,${encodeURIComponent(picture)}`
}

export const SKETCH: StudioCapture = { escritorio: drawSketch(520), movil: drawSketch(340) }
