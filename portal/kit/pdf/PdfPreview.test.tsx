/*
 * Renders real PDFs in a browser, with a fake server or object URLs as the source, and reads
 * pixels from the canvas to see what was drawn. The sample documents have a blue band on odd pages
 * and a red one on even pages, so a color tells which page is visible.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { createSamplePdf } from './createSamplePdf.fixture.ts'
import { PdfPreview } from './PdfPreview.tsx'

/**
 * The label ends in "del comprobante" only for the default `item`, so this does not find pages of
 * an "archivo".
 */
const canvasOf = (number: number) => page.getByRole('img', { name: `Página ${number} del comprobante` })

/**
 * Returns the color of the pixel at (5, 5), for example "0,0,255". The offset of -5 moves that
 * pixel onto the copy, which is a single pixel in size, and `slice` drops the alpha value.
 */
function topColor(canvas: Element) {
  const copy = new OffscreenCanvas(1, 1).getContext('2d')
  copy?.drawImage(canvas as HTMLCanvasElement, -5, -5)
  return String(copy?.getImageData(0, 0, 1, 1).data.slice(0, 3))
}

test('after an error, a retry renders the document, page by page and at a limited size', async () => {
  // `pop` takes from the end, so the first request gets the error and the retry gets the document.
  const responses = [new Response(await createSamplePdf(2)), errorResponse(500)()]
  fakeServer({ 'GET /api/invoice.pdf': () => responses.pop() })
  vi.stubGlobal('devicePixelRatio', 3)
  const onPages = vi.fn()
  await render(
    <div style={{ width: 1200 }}>
      <PdfPreview src="/api/invoice.pdf" title="Factura" onPages={onPages} />
    </div>,
  )
  await page.getByRole('button', { name: 'Volver a intentar' }).click()
  await expect.element(canvasOf(1)).toBeVisible()
  const canvas = canvasOf(1).element() as HTMLCanvasElement
  // The box is 1200 pixels wide, but the page stops at 1100. At the full pixel ratio of 3, the
  // canvas would be 3300 pixels wide instead of 2200. The number of pages is reported once,
  // because the failed attempt had no document.
  expect([canvas.clientWidth, canvas.width, topColor(canvas), onPages.mock.calls]).toEqual([
    1100,
    2200,
    '0,0,255',
    [[2]],
  ])

  const next = page.getByRole('button', { name: 'Página siguiente' })
  await next.click()
  // The label changes as soon as the page number does, but the drawing comes later, so the color
  // has to be polled.
  await expect.poll(() => topColor(canvasOf(2).element())).toBe('255,0,0')
  await expect.element(next).toHaveAttribute('aria-disabled', 'true')
  // The button is marked with `aria-disabled` on the last page, so it can keep the focus.
  await expect.element(next).toHaveFocus()
})

test('above a button that accepts an invoice format, all its pages are shown', async () => {
  const pdf = await createSamplePdf(3)
  fakeServer({ 'GET /api/invoice.pdf': () => new Response(pdf) })
  await render(<PdfPreview src="/api/invoice.pdf" title="Factura" fullHeight />)
  for (const number of [1, 2, 3]) await expect.element(canvasOf(number)).toBeVisible()
  expect(topColor(canvasOf(2).element())).toBe('255,0,0')
})

test('the preview works in Safari 16.4, whose workers do not have all functions that the library uses', async () => {
  // Keep the real class. After the stub is set, `Worker` would refer to `startOldWorker`, which
  // would then call itself without end.
  const BrowserWorker = Worker
  const removal = 'delete Promise.withResolvers; delete ArrayBuffer.prototype.transferToFixedLength'
  // Called with `new`, but the worker that it returns replaces the new object. The removal is
  // imported first, because imports run in order and the polyfills must find the functions
  // missing. The address is made absolute, since a relative one cannot be resolved from a blob.
  function startOldWorker(url: string) {
    const script = `import 'data:text/javascript,${removal}'; import '${new URL(url, location.href)}'`
    return new BrowserWorker(URL.createObjectURL(new Blob([script], { type: 'text/javascript' })), { type: 'module' })
  }
  vi.stubGlobal('Worker', startOldWorker)
  fakeServer({ 'GET /api/invoice.pdf': new Response(await createSamplePdf(1)) })
  await render(<PdfPreview src="/api/invoice.pdf" title="Factura" />)
  await expect.element(canvasOf(1)).toBeVisible()
})

/**
 * The font is not embedded, and its encoding is only a name, so the library has to load the
 * character map of that name.
 */
const CHINESE_FONT = `<</Type/Font/Subtype/Type0/BaseFont/SimSun/Encoding/UniGB-UCS2-H/DescendantFonts[<</Type/Font
/Subtype/CIDFontType2/BaseFont/SimSun/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 2>>>>]>>`
/**
 * The page measures 9 by 9 and the character has a size of 40, so the square covers the pixel that
 * `topColor` reads.
 */
const BLACK_SQUARE_PDF = `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 9 9]/Contents 4 0 R/Resources<</Font<</F ${CHINESE_FONT}>>>>>>endobj
4 0 obj<</Length 34>>stream
BT/F 40 Tf -15 -10 Td<25A0>Tj ET
endstream endobj
trailer<</Root 1 0 R>>`

test('text in a font that refers to a predefined character map is rendered', async () => {
  const src = URL.createObjectURL(new Blob([BLACK_SQUARE_PDF], { type: 'application/pdf' }))
  await render(<PdfPreview src={src} title="Factura" />)
  await expect.element(canvasOf(1)).toBeVisible()
  expect(topColor(canvasOf(1).element())).toBe('0,0,0')
})

/**
 * The trailer refers to an encryption dictionary, so opening ends in a password error. No page is
 * needed for that.
 */
const LOCKED_PDF = `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Kids[]/Count 0>>endobj
3 0 obj<</Filter/Standard/V 1/R 2/P -4/O<${'00'.repeat(32)}>/U<${'00'.repeat(32)}>>>endobj
trailer<</Root 1 0 R/Encrypt 3 0 R/ID[<00><00>]>>`

// The last answer has a successful status but is not a PDF, so it leads to the general message.
test.for([
  [
    () => new Response(LOCKED_PDF, { headers: { 'content-type': 'application/pdf' } }),
    'Este PDF tiene contraseña. Descargalo para verlo.',
  ],
  [errorResponse(401), 'Tu sesión venció. Volvé a iniciar sesión para ver el archivo.'],
  [errorResponse(403), 'No tenés permiso para ver este comprobante.'],
  [() => new Response('<html>'), 'No pudimos cargar el archivo. Volvé a intentar.'],
] as const)('an error response is explained to the user (%#)', async ([answer, text]) => {
  fakeServer({ 'GET /api/file': answer })
  await render(<PdfPreview src="/api/file" title="Archivo" item="archivo" simple />)
  await expect.element(page.getByText(text)).toBeVisible()
  // With `simple` and without `flush`, the preview offers no retry, and the header with the pager
  // is hidden too.
  await expect.element(page.getByRole('button')).not.toBeInTheDocument()
})
