import { type ComponentProps, useState } from 'react'
import { Pager } from '#kit/lists/Pager.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'
import { PreviewLoadingLine } from './notices.tsx'

const PdfPreview = lazyComponent(() => import('#kit/pdf/PdfPreview.tsx'), 'PdfPreview')

/** One page of a PDF, without controls. */
export function PdfPage(props: ComponentProps<typeof PdfPreview>) {
  return (
    <ErrorBoundary loading={<PreviewLoadingLine />}>
      <PdfPreview simple item="archivo" {...props} />
    </ErrorBoundary>
  )
}

/**
 * The current page of a PDF, and its number of pages. `total` stays 0 for other files. The calling component needs the
 * file as its `key`, so that another file starts at page 1.
 */
export function usePdfPages() {
  const [page, onPageChange] = useState(1)
  const [total, onPages] = useState(0)
  return { page, total, onPageChange, onPages }
}

export function PdfPager({ page, total, onPageChange }: ReturnType<typeof usePdfPages>) {
  const t = useTexts(filesTexts)
  if (total < 2) return null
  return (
    <Pager
      page={page}
      pages={total}
      onPage={onPageChange}
      labels={{
        previous: t('files.page_prev'),
        next: t('files.page_next'),
        position: t('files.page_of', { page, total }),
      }}
      className="h-12 shrink-0 justify-center border-t"
    />
  )
}
