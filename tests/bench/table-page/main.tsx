import '../../../portal/styles/portal.css'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { createSampleInvoices, type SampleInvoice } from '#kit/samples.fixture.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { invoiceColumns } from '#kit/table/invoiceColumns.fixture.tsx'
import { waitForNextPaint } from '../waitForNextPaint.ts'

const root = createRoot(document.getElementById('root') as HTMLElement)

function renderTable(rows: SampleInvoice[]) {
  const table = (
    <DataTable
      columns={invoiceColumns(rows)}
      rows={rows}
      rowKey={(row) => row.number}
      label="Bench"
      sticky
      maxHeight={800}
    />
  )
  flushSync(() => root.render(table))
}

async function measureUntilPainted(action: () => void): Promise<number> {
  const start = performance.now()
  action()
  await waitForNextPaint()
  return performance.now() - start
}

/** Returns the length of each frame while the table scrolls fast from `top`. */
async function measureScrolling(box: Element, top: number): Promise<number[]> {
  const frames: number[] = []
  for (let frame = 0; frame < 120; frame += 1)
    frames.push(await measureUntilPainted(() => box.scrollTo({ top: top + frame * 150 })))
  return frames
}

const mean = (values: number[]) => values.reduce((sum, value) => sum + value) / values.length

async function measureTable() {
  const rows = createSampleInvoices(10_000)
  // Show the table's head first, in its font, as a screen does before the data arrive.
  renderTable([])
  await waitForNextPaint()
  await document.fonts.ready
  const firstRendered = await measureUntilPainted(() => renderTable(rows))
  const box = document.querySelector('[role=region]') as Element
  const atTop = await measureScrolling(box, 0)
  const atEnd = await measureScrolling(box, box.scrollHeight - 20_000)
  return {
    'first rendered after its data (ms)': firstRendered,
    'longest frame while scrolling (ms)': Math.max(...atTop, ...atEnd),
    'mean frame near the top (ms)': mean(atTop),
    'mean frame near the end (ms)': mean(atEnd),
    'rows in the page': box.querySelectorAll('tbody [aria-rowindex]').length,
    'sorted by customer (ms)': await measureUntilPainted(() => box.querySelector('button')?.click()),
  }
}

declare global {
  interface Window {
    measureTable: typeof measureTable
  }
}
window.measureTable = measureTable
