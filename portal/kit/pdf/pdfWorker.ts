// The PDF library's worker that parses the document, with polyfills for functions that Safari lacks before version
// 17.4.
import '#base/polyfills.ts'
import 'pdfjs-dist/legacy/build/pdf.worker.min.mjs'

ArrayBuffer.prototype.transferToFixedLength ??= function (this: ArrayBuffer, length = this.byteLength) {
  return this.slice(0, length)
}
