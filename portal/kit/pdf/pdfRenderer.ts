// The builds for older browsers, because customers open the portal in whatever browser they have.
import { GlobalWorkerOptions, getDocument, type PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs'
import dingbats from 'pdfjs-dist/standard_fonts/FoxitDingbats.pfb?url'
import symbols from 'pdfjs-dist/standard_fonts/FoxitSymbol.pfb?url'
import jbig2 from 'pdfjs-dist/wasm/jbig2.wasm?url'
import openjpeg from 'pdfjs-dist/wasm/openjpeg.wasm?url'
import rendererSrc from './pageWorker.ts?worker&url'
import workerSrc from './pdfWorker.ts?worker&url'

GlobalWorkerOptions.workerSrc = workerSrc
GlobalWorkerOptions.rendererSrc = rendererSrc

/** Without these tables, texts in Arial Unicode or in the fonts of a Chinese supplier would be missing. */
const characterMaps = import.meta.glob<string>('../../../node_modules/pdfjs-dist/cmaps/*.bcmap', {
  query: '?url&no-inline',
  import: 'default',
  eager: true,
})

/**
 * The files that some documents need. Without the two decoders, a scanned invoice would be a blank page. The two fonts
 * contain symbols, for which no system font is a substitute.
 */
const BUNDLED = new Map([
  ...Object.entries(characterMaps).map(([path, url]) => [path.slice(path.lastIndexOf('/') + 1), url] as const),
  ['jbig2.wasm', jbig2],
  ['openjpeg.wasm', openjpeg],
  ['FoxitDingbats.pfb', dingbats],
  ['FoxitSymbol.pfb', symbols],
])

/** Loads the files that the renderer requests by their original names. The build has given them other names. */
class BundledFiles {
  async fetch({ filename }: { filename: string }) {
    const url = BUNDLED.get(filename)
    const response = url ? await fetch(url) : undefined
    if (!response?.ok) throw new Error(`${filename} is not available`)
    return new Uint8Array(await response.arrayBuffer())
  }
}

/** Opens a document. The document and its workers are closed when `signal` aborts. */
export function openPdf(data: ArrayBuffer, signal: AbortSignal): Promise<PDFDocumentProxy> {
  signal.throwIfAborted()
  const task = getDocument({ data, useSystemFonts: true, BinaryDataFactory: BundledFiles })
  signal.addEventListener('abort', () => void task.destroy())
  return task.promise
}
