// The library's worker that draws the pages, with the functions that it needs but Safari before 17.4 does not have.
import '#base/polyfills.ts'
import 'pdfjs-dist/legacy/build/pdf.renderer.min.mjs'
