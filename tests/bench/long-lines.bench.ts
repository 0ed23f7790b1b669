// Measures two answers that contain no blank line at which the portal could divide them: a table of 2,000 rows, and one
// line of 50 kB. Each arrives in 4 seconds.
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'

const END = 'Hasta acá'
const rows = Array.from({ length: 2000 }, (_, row) => `| Cliente ${row} | A-0001-${row} | $ ${row},50 |`)
const TABLE = ['| Cliente | Factura | Saldo |', '|---|---|---|', ...rows, `| ${END} | — | — |`, ''].join('\n')
const LINE = `${'ver [nota  '.repeat(4500)}] ${END}`

/** Runs in the page. Answers a message with `text`, and returns the time from its arrival until its end is visible. */
function streamAndMeasureDelay({ text, end }: { text: string; end: string }) {
  const STREAM_MS = 4000
  const plainFetch = fetch
  let due = Number.NaN
  function start(stream: ReadableStreamDefaultController) {
    let sent = 0
    due = performance.now() + STREAM_MS
    const timer = setInterval(() => {
      const upTo = Math.ceil(text.length * (1 - (due - performance.now()) / STREAM_MS))
      stream.enqueue(
        new TextEncoder().encode(`data: ${JSON.stringify({ type: 'text', text: text.slice(sent, upTo) })}\n\n`),
      )
      sent = upTo
      if (sent >= text.length) clearInterval(timer)
    }, 20)
  }
  window.fetch = async (address, init) =>
    String(address).endsWith('/chat') ? new Response(new ReadableStream({ start })) : plainFetch(address, init)
  document.querySelector('textarea')?.form?.requestSubmit()
  return new Promise<number>((resolve) => {
    requestAnimationFrame(function look() {
      const shown = performance.now() > due && document.querySelector('.writing')?.textContent.includes(end)
      if (shown) resolve(performance.now() - due)
      else requestAnimationFrame(look)
    })
  })
}

async function measureAnswerDelay(text: string) {
  await using portal = await openPortal({ as: 'admin', path: '/c/vencidas' })
  const { page } = portal
  await page.getByRole('table').first().waitFor()
  await page.locator('textarea').fill('Listame todo')
  return await page.evaluate(streamAndMeasureDelay, { text, end: END })
}

const [OF_TABLE, OF_LINE] = ['table: behind its data, ms', 'line: behind its data, ms'] as const

await printMedians(
  async () => ({ [OF_TABLE]: await measureAnswerDelay(TABLE), [OF_LINE]: await measureAnswerDelay(LINE) }),
  {
    [OF_TABLE]: 1500,
    [OF_LINE]: 1500,
  },
)
