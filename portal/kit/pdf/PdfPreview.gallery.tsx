/*
 * Shows the PDF preview with a pager, after a failed load, and without a frame or background.
 */
import { createSamplePdf } from './createSamplePdf.fixture.ts'
import { PdfPreview } from './PdfPreview.tsx'

const invoice = URL.createObjectURL(await createSamplePdf(3))

export const WithPager = () => (
  <PdfPreview src={invoice} title="Factura A 00007-00000861" className="max-w-2xl overflow-hidden rounded-card" />
)
/**
 * The address contains HTML instead of a PDF, so the document cannot be opened.
 */
export const Failed = () => <PdfPreview src="data:text/html,no" title="Remito" className="max-w-2xl rounded-card" />
export const WithoutBackground = () => (
  <PdfPreview src={invoice} title="Vista previa" item="archivo" simple flush className="max-w-sm" />
)
