import { type ComponentProps, useState } from 'react'
import { IconButton } from '#core/ui/Button.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { ChevronLeftIcon, ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'
import { LoadingLine } from './notices.tsx'

const PdfPreview = lazyComponent(() => import('#kit/pdf/PdfPreview.tsx'), 'PdfPreview')

/** One page, without controls. */
export function PdfPage(props: ComponentProps<typeof PdfPreview>) {
  return (
    <ErrorBoundary loading={<LoadingLine />}>
      <PdfPreview simple item="archivo" {...props} />
    </ErrorBoundary>
  )
}

/** Of one file: key the component by it. Only a PDF ever reports a number of pages. */
export function usePdfPages() {
  const [page, onPageChange] = useState(1)
  const [total, onPages] = useState(0)
  return { page, total, onPageChange, onPages }
}

export function PdfPager({ page, total, onPageChange }: ReturnType<typeof usePdfPages>) {
  const t = useTexts(filesTexts)
  if (total < 2) return null
  return (
    <div className="flex h-12 shrink-0 items-center justify-center gap-3 border-t">
      <IconButton label={t('files.page_prev')} disabled={page <= 1} onClick={() => onPageChange(page - 1)}>
        <ChevronLeftIcon />
      </IconButton>
      <span aria-live="polite" className="figures text-muted text-note">
        {t('files.page_of', { page, total })}
      </span>
      <IconButton label={t('files.page_next')} disabled={page >= total} onClick={() => onPageChange(page + 1)}>
        <ChevronRightIcon />
      </IconButton>
    </div>
  )
}
