// Use the builds for older browsers, because customers open the portal in whatever browser they have.
import { GlobalWorkerOptions, getDocument, type PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs'
import dingbats from 'pdfjs-dist/standard_fonts/FoxitDingbats.pfb?url'
import symbols from 'pdfjs-dist/standard_fonts/FoxitSymbol.pfb?url'
import jbig2 from 'pdfjs-dist/wasm/jbig2.wasm?url'
import openjpeg from 'pdfjs-dist/wasm/openjpeg.wasm?url'
import rendererSrc from './pageWorker.ts?worker&url'
import workerSrc from './pdfWorker.ts?worker&url'

GlobalWorkerOptions.workerSrc = workerSrc
GlobalWorkerOptions.rendererSrc = rendererSrc

/**
 * The library's character maps. Without them, text in some fonts would be missing, for example in Arial Unicode and in
 * Chinese fonts.
 */
const characterMaps = import.meta.glob<string>('../../../node_modules/pdfjs-dist/cmaps/*.bcmap', {
  query: '?url&no-inline',
  import: 'default',
  eager: true,
})

/**
 * The files that the library needs for some documents. Without the two decoders, a scanned invoice would be a blank
 * page. The two fonts contain symbols that are missing in the fonts of the system.
 */
const BUNDLED_FILE_URLS = new Map([
  ...Object.entries(characterMaps).map(([path, url]) => [path.slice(path.lastIndexOf('/') + 1), url] as const),
  ['jbig2.wasm', jbig2],
  ['openjpeg.wasm', openjpeg],
  ['FoxitDingbats.pfb', dingbats],
  ['FoxitSymbol.pfb', symbols],
])

/** The library requests its files by their original names, but the build has renamed them. This class finds them. */
class BundledFileLoader {
  async fetch({ filename }: { filename: string }) {
    const url = BUNDLED_FILE_URLS.get(filename)
    const response = url ? await fetch(url) : undefined
    if (!response?.ok) throw new Error(`${filename} is not available`)
    return new Uint8Array(await response.arrayBuffer())
  }
}

/** Opens a document. The document and its workers are closed when `signal` aborts. */
export function openPdf(data: ArrayBuffer, signal: AbortSignal): Promise<PDFDocumentProxy> {
  signal.throwIfAborted()
  const task = getDocument({ data, useSystemFonts: true, BinaryDataFactory: BundledFileLoader })
  signal.addEventListener('abort', () => void task.destroy())
  return task.promise
}
