import '../../../portal/styles/portal.css'
import { createRoot } from 'react-dom/client'
import { VisualizationView } from '#widgets/designed/VisualizationView.tsx'
import { days, wave } from '#widgets/widgets.fixture.ts'

const POINTS = 2000
const amounts = wave(POINTS, 1e6)
const rows = days(POINTS).map((fecha, at) => ({ fecha, monto: amounts[at] }))
const encoding = {
  x: { field: 'fecha', type: 'temporal' },
  y: { field: 'monto', type: 'quantitative', format: 'money' },
}

const box = document.getElementById('root') as HTMLElement
createRoot(box).render(
  <VisualizationView design={{ layers: [{ mark: 'point', encoding }] }} rows={rows} title="Ventas" />,
)

/** From the change of width until the new drawing is painted. */
async function measureRedraw() {
  const before = box.querySelector('svg')
  const start = performance.now()
  box.style.width = box.style.width === '900px' ? '1100px' : '900px'
  do await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)))
  while (box.querySelector('svg') === before)
  const took = performance.now() - start
  if (box.querySelectorAll('.mark-symbol path').length !== POINTS) throw new Error('Not every point was drawn.')
  return { 'redraw of 2,000 points at a new width (ms)': took }
}

declare global {
  interface Window {
    measureRedraw: typeof measureRedraw
  }
}
window.measureRedraw = measureRedraw
