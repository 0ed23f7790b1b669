import type { ReactNode } from 'react'
import { isOutage } from '#core/api/errors.ts'
import { safeApiPath } from '#core/safeUrls.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'
import { firstRowsOnlyText, inlineFileUrl, useFileView } from '../files/fileView.ts'
import { SpreadsheetView } from '../spreadsheet/SpreadsheetView.tsx'
import { ImagePreview, Picture } from './ImagePreview.tsx'
import { NoPreviewNotice, PreviewLoadingLine } from './notices.tsx'
import { OfficePreview } from './OfficePreview.tsx'
import { PdfPage, PdfPager, usePdfPages } from './PdfPages.tsx'
import { isPdf, isPicture, type PreviewedFile } from './previewedFile.ts'
import { TableView } from './TablePreview.tsx'
import { TextBlock } from './TextPreview.tsx'

type Props = PreviewedFile & { page?: number; onPageChange?: (page: number) => void; onPages?: (pages: number) => void }

function FilePreview({ page, onPageChange, onPages, ...file }: Props): ReactNode {
  const t = useTexts(filesTexts)
  const { conversationId = '', fileId = '', nombre, descarga } = file
  const { data: view, isLoading, error, refetch } = useFileView(conversationId, fileId)
  const renderPdf = (src: string) => (
    <PdfPage flush src={src} title={t('files.preview')} page={page} onPageChange={onPageChange} onPages={onPages} />
  )
  if (isLoading) return <PreviewLoadingLine />

  switch (view?.tipo) {
    case 'pdf':
      return (
        <>
          {renderPdf(inlineFileUrl(conversationId, fileId, view.fiel))}
          {view.filas && (
            <p className="mt-4 text-center text-caption text-muted">
              {firstRowsOnlyText(view.filas.mostradas, view.filas.total, t.language)}
            </p>
          )}
        </>
      )
    case 'imagen':
      return <ImagePreview conversationId={conversationId} fileId={fileId} nombre={nombre} />
    case 'planilla':
      return (
        <div className="overflow-hidden rounded-control border">
          <SpreadsheetView data={view} nombre={nombre} />
        </div>
      )
    case 'tabla':
      return <TableView hojas={view.hojas} />
    case 'office':
      return <OfficePreview view={view} />
    case 'texto':
      return <TextBlock text={view.texto} className="max-h-[60vh]" />
  }

  // If the server has not prepared a preview, show a PDF or a picture from its download URL.
  const downloadPath = safeApiPath(descarga)
  if (downloadPath && isPdf(file)) return renderPdf(downloadPath)
  if (descarga && isPicture(file)) return <Picture url={descarga} alt={nombre} className="max-h-[76vh]" />
  if (isOutage(error)) return <FailedState error={error} onRetry={refetch} />
  return <NoPreviewNotice nombre={nombre} formato={file.formato} />
}

function PreviewWithPager({ file }: { file: PreviewedFile }) {
  const pages = usePdfPages()
  return (
    <>
      {/* Reserve space for the scroll bar. Otherwise the width would change when it appears, and the page would be
          rendered again. */}
      <div className="min-h-0 flex-auto overflow-y-auto bg-soft p-3 [scrollbar-gutter:stable] sm:p-4">
        <ErrorBoundary>
          <FilePreview {...file} page={pages.page} onPageChange={pages.onPageChange} onPages={pages.onPages} />
        </ErrorBoundary>
      </div>
      <PdfPager {...pages} />
    </>
  )
}

/**
 * A preview of the whole file, with a pager if it is a PDF. Must be the last child of a flex column. If `file` changes,
 * the preview starts again at the first page.
 */
export function PagedFilePreview({ file }: { file: PreviewedFile }) {
  return <PreviewWithPager key={`${file.fileId} ${file.descarga}`} file={file} />
}
