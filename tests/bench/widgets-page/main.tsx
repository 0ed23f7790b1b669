import '../../../portal/styles/portal.css'
import { QueryClientProvider } from '@tanstack/react-query'
import { createRoot } from 'react-dom/client'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import { queryClient } from '#core/queryClient.ts'
import { WidgetCard } from '#widgets/WidgetCard.tsx'
import { sampleDays, samplePoints, sampleTable, sampleValues, sampleWidget } from '#widgets/widgets.fixture.ts'
import { waitForNextPaint } from '../waitForNextPaint.ts'

const root = createRoot(document.getElementById('root') as HTMLElement)

function renderWidgets(widgets: WidgetRecord[]) {
  root.render(
    <QueryClientProvider client={queryClient}>
      <div className="grid grid-cols-3 gap-4 p-4">
        {widgets.map((w) => (
          <WidgetCard key={w.id} w={w} preview interactiveSnapshot className={w.tipo === 'tabla' ? 'col-span-3' : ''} />
        ))}
      </div>
    </QueryClientProvider>,
  )
}

async function waitFor(condition: () => unknown) {
  do await waitForNextPaint()
  while (!condition())
}

function areVisibleChartsRendered() {
  const inView = [...document.querySelectorAll('.chart-frame')].filter((frame) => {
    const { top, bottom } = frame.getBoundingClientRect()
    return top < innerHeight && bottom > 0
  })
  return inView.length > 0 && inView.every((frame) => frame.querySelector('.recharts-curve, [data-columns]'))
}

/** Also measures the longest task, because a click may have to wait until that task ends. */
async function measureCharts() {
  const tasks = [0]
  const observer = new PerformanceObserver((list) => tasks.push(...list.getEntries().map(({ duration }) => duration)))
  observer.observe({ type: 'longtask' })
  const charts = Array.from({ length: 24 }, (_, index) => ({
    ...sampleWidget(['linea', 'area', 'columnas'][index % 3] ?? '', 'Ventas', {
      puntos: samplePoints(sampleDays(365), sampleValues(365, 1e6, index)),
    }),
    id: `w${index}`,
  }))
  const start = performance.now()
  renderWidgets(charts)
  await waitFor(areVisibleChartsRendered)
  const renderedMs = performance.now() - start
  while (scrollY + innerHeight < document.body.scrollHeight - 1) {
    scrollBy(0, innerHeight)
    await waitFor(areVisibleChartsRendered)
  }
  observer.disconnect()
  return {
    'visible charts rendered after their data (ms)': renderedMs,
    'longest wait of a click, until the last chart (ms)': Math.max(...tasks),
  }
}

async function measureSearch() {
  renderWidgets([sampleWidget('tabla', 'Facturas', sampleTable(5000))])
  await waitFor(() => document.querySelector('input[type=search]'))
  document.querySelector<HTMLElement>('input[type=search]')?.focus()
  const keystrokes: number[] = []
  for (const letter of 'f-4217') {
    const start = performance.now()
    document.execCommand('insertText', false, letter)
    await waitForNextPaint()
    keystrokes.push(performance.now() - start)
  }
  if (document.querySelectorAll('tbody tr').length !== 1) throw new Error('The search did not find its one row.')
  return { 'slowest keystroke in 5,000 rows (ms)': Math.max(...keystrokes) }
}

const measureWidgets = async () => ({ ...(await measureCharts()), ...(await measureSearch()) })

declare global {
  interface Window {
    measureWidgets: typeof measureWidgets
  }
}
window.measureWidgets = measureWidgets
