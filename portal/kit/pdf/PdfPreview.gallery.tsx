import { PdfPreview } from './PdfPreview.tsx'
import { samplePdf } from './samplePdf.fixture.ts'

const invoice = URL.createObjectURL(await samplePdf(3))

export const WithPager = () => (
  <PdfPreview src={invoice} title="Factura A 00007-00000861" className="max-w-2xl overflow-hidden rounded-card" />
)
export const Failed = () => <PdfPreview src="data:text/html,no" title="Remito" className="max-w-2xl rounded-card" />
export const Flush = () => (
  <PdfPreview src={invoice} title="Vista previa" item="archivo" simple flush className="max-w-sm" />
)
