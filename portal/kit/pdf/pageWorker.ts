// The PDF library's worker that renders the pages, with polyfills for functions that Safari lacks before version 17.4.
import '#base/polyfills.ts'
import 'pdfjs-dist/legacy/build/pdf.renderer.min.mjs'
