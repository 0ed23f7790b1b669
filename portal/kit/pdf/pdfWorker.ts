// The library's worker that reads the document, with the functions that it needs but Safari before 17.4 does not have.
import '#base/polyfills.ts'
import 'pdfjs-dist/legacy/build/pdf.worker.min.mjs'

ArrayBuffer.prototype.transferToFixedLength ??= function (this: ArrayBuffer, length = this.byteLength) {
  return this.slice(0, length)
}
