/*
 * Draws the same 2,000 sample rows twice, once as points and once as a line, each in a box and
 * React root of its own. It then puts a function on `window` that the bench calls for every run.
 * That function resizes one box after the other, so the two redraws never overlap, and returns
 * both times under the names that are printed.
 */
import '../../../portal/styles/portal.css'
import { createRoot } from 'react-dom/client'
import { VisualizationView } from '#widgets/designed/VisualizationView.tsx'
import { sampleDays, sampleValues } from '#widgets/widgets.fixture.ts'

const POINTS = 2000
const amounts = sampleValues(POINTS, 1e6)
const rows = sampleDays(POINTS).map((fecha, at) => ({ fecha, monto: amounts[at] }))
const encoding = {
  x: { field: 'fecha', type: 'temporal' },
  y: { field: 'monto', type: 'quantitative', format: 'money' },
}

function renderChart(mark: 'point' | 'line') {
  const box = document.createElement('div')
  document.getElementById('root')?.append(box)
  createRoot(box).render(<VisualizationView design={{ layers: [{ mark, encoding }] }} rows={rows} title="Ventas" />)
  return box
}
const points = renderChart('point')
const line = renderChart('line')

/** Changes the width of a chart, and returns the time until it is painted again. */
async function measureResize(box: HTMLElement) {
  const before = box.querySelector('svg')
  const start = performance.now()
  // The width alternates, so every call is a real change: the first sets 900px, the second 1100px,
  // the third 900px again.
  box.style.width = box.style.width === '900px' ? '1100px' : '900px'
  // A timeout set in an animation frame runs after that frame is painted. The loop relies on a
  // redraw replacing the svg element: a chart that updated its svg in place would keep it waiting
  // forever.
  do await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)))
  while (box.querySelector('svg') === before)
  return performance.now() - start
}

async function measureRedraw() {
  const took = {
    'redraw of 2,000 points at a new width (ms)': await measureResize(points),
    'redraw of a line through them (ms)': await measureResize(line),
  }
  if (points.querySelectorAll('.mark-symbol path').length !== POINTS) throw new Error('Not every point was rendered.')
  return took
}

declare global {
  interface Window {
    measureRedraw: typeof measureRedraw
  }
}
window.measureRedraw = measureRedraw
