// The builds for older engines, because the portal also runs in whatever browser a customer has.
import { GlobalWorkerOptions, getDocument, type PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs'
import rendererSrc from 'pdfjs-dist/legacy/build/pdf.renderer.min.mjs?url'
import workerSrc from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?url'
import dingbats from 'pdfjs-dist/standard_fonts/FoxitDingbats.pfb?url'
import symbols from 'pdfjs-dist/standard_fonts/FoxitSymbol.pfb?url'
import jbig2 from 'pdfjs-dist/wasm/jbig2.wasm?url'
import openjpeg from 'pdfjs-dist/wasm/openjpeg.wasm?url'

GlobalWorkerOptions.workerSrc = workerSrc
GlobalWorkerOptions.rendererSrc = rendererSrc

/** Without the two decoders a scanned invoice is a white page; the two fonts are those that no system font replaces. */
const BUNDLED = new Map([
  ['jbig2.wasm', jbig2],
  ['openjpeg.wasm', openjpeg],
  ['FoxitDingbats.pfb', dingbats],
  ['FoxitSymbol.pfb', symbols],
])

/** The renderer asks for its files by name, and the build renames them. */
class BundledFiles {
  async fetch({ filename }: { filename: string }) {
    const address = BUNDLED.get(filename)
    const response = address ? await fetch(address) : undefined
    if (!response?.ok) throw new Error(`${filename} is not available`)
    return new Uint8Array(await response.arrayBuffer())
  }
}

/** The document and its workers live until `signal` aborts. */
export function openPdf(data: ArrayBuffer, signal: AbortSignal): Promise<PDFDocumentProxy> {
  signal.throwIfAborted()
  const task = getDocument({ data, useSystemFonts: true, BinaryDataFactory: BundledFiles })
  signal.addEventListener('abort', () => void task.destroy())
  return task.promise
}
