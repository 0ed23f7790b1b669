import type { FileView } from '#core/api/fileRecords.ts'
import { inlineFileUrl } from '../files/fileView.ts'
import { SpreadsheetView } from '../spreadsheet/SpreadsheetView.tsx'
import { FilePlaceholder } from './FilePlaceholder.tsx'
import { ImagePreview } from './ImagePreview.tsx'
import { OfficePreview } from './OfficePreview.tsx'
import { PdfPage } from './PdfPages.tsx'
import type { PreviewedFile } from './previewedFile.ts'
import { TablePreview } from './TablePreview.tsx'
import { TextPreview } from './TextPreview.tsx'

function InlinePdfPreview(props: { conversationId: string; fileId: string; nombre: string; fiel?: boolean }) {
  return (
    <div className="h-130 max-h-[62vh] overflow-hidden bg-soft p-4 sm:p-6">
      <PdfPage src={inlineFileUrl(props.conversationId, props.fileId, props.fiel)} title={props.nombre} />
    </div>
  )
}

/** A small preview of a file's beginning, for its card. */
export function FileInlinePreview({
  conversationId,
  fileId,
  nombre,
  formato,
  view,
}: PreviewedFile & { view?: FileView }) {
  const stored = conversationId && fileId && { conversationId, fileId, nombre }
  if (view?.tipo === 'planilla') return <SpreadsheetView data={view} nombre={nombre} compact />
  if (view?.tipo === 'tabla') return <TablePreview hojas={view.hojas} formato={formato} nombre={nombre} />
  if (view?.tipo === 'office') return <OfficePreview view={view} inline />
  if (view?.tipo === 'texto') return <TextPreview texto={view.texto} />
  if (view?.tipo === 'imagen' && stored) return <ImagePreview {...stored} inline />
  if (view?.tipo === 'pdf' && stored) return <InlinePdfPreview {...stored} fiel={view.fiel} />
  return <FilePlaceholder nombre={nombre} formato={formato} />
}
