import { isOutage } from '#core/api/errors.ts'
import type { OfficeView } from '#core/api/fileRecords.ts'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'
import { inlineFileUrl, useFileView } from '#messages/files/fileView.ts'
import { Picture } from '#messages/previews/ImagePreview.tsx'
import { PreviewLoadingLine } from '#messages/previews/notices.tsx'
import { PdfPage, PdfPager, usePdfPages } from '#messages/previews/PdfPages.tsx'
import { slidesOf } from '#messages/previews/previewedFile.ts'
import { TableView } from '#messages/previews/TablePreview.tsx'
import { TextBlock } from '#messages/previews/TextPreview.tsx'
import { SpreadsheetView } from '#messages/spreadsheet/SpreadsheetView.tsx'

const BOX = 'overflow-hidden rounded-control border'

function officeViewToText(view: OfficeView): string {
  if (view.kind !== 'pptx') return view.lineas.join('\n')
  return slidesOf(view)
    .map((lines, index) => [`— ${index + 1} —`, ...lines].join('\n'))
    .join('\n\n')
}

function PdfSnippet({ src, title }: { src: string; title: string }) {
  const pages = usePdfPages()
  return (
    <div className={BOX}>
      <PdfPage flush src={src} title={title} page={pages.page} onPages={pages.onPages} />
      <PdfPager {...pages} />
    </div>
  )
}

export function FileViewSnippet({
  conversationId,
  fileId,
  nombre,
}: Record<'conversationId' | 'fileId' | 'nombre', string>) {
  const t = useTexts(filesTexts)
  const { data: view, isLoading, error, refetch } = useFileView(conversationId, fileId)
  const content = inlineFileUrl(conversationId, fileId)
  if (isLoading) return <PreviewLoadingLine className="py-1" />

  switch (view?.tipo) {
    case 'pdf':
      return <PdfSnippet src={content} title={t('files.pdf_title')} />
    case 'imagen':
      return <Picture url={content} alt={nombre} className={`${BOX} max-h-64`} />
    case 'planilla':
      return (
        <div className={BOX}>
          <SpreadsheetView data={view} compact />
        </div>
      )
    case 'texto':
      return <TextBlock text={view.texto} className="max-h-64" />
    case 'office':
      return <TextBlock text={officeViewToText(view)} wrap className="max-h-64" />
    case 'tabla':
      return <TableView hojas={view.hojas} compact />
    default:
      if (isOutage(error)) return <FailedState error={error} onRetry={refetch} />
      return <p className="text-muted">{t('files.no_preview')}</p>
  }
}
