import { useEffect, useEffectEvent, useState } from 'react'
import { hasStatus } from '#core/api/errors.ts'
import { classNames } from '#core/ui/classNames.ts'
import { PageLanguageContext } from '#locale/language.ts'
import { Pager } from '../lists/Pager.tsx'
import { DocScanLoader } from '../loading/DocScanLoader.tsx'
import { FailedState } from '../loading/ScreenState.tsx'
import { usePdfDocument } from './usePdfDocument.ts'
import { usePdfPages } from './usePdfPages.ts'

// The preview is always in Spanish, like the documents that it shows.
const LABELS = {
  factura: { the: 'la factura', of: 'del comprobante', reading: 'Leyendo comprobante…' },
  archivo: { the: 'el archivo', of: 'del archivo', reading: 'Leyendo documento…' },
}

const isPasswordProtected = (error: unknown) => error instanceof Error && error.name === 'PasswordException'

function describeLoadError(error: unknown, documentLabel: string): string {
  if (hasStatus(error, 401)) return `Tu sesión venció. Volvé a iniciar sesión para ver ${documentLabel}.`
  if (hasStatus(error, 403)) return 'No tenés permiso para ver este comprobante.'
  if (isPasswordProtected(error)) return 'Este PDF tiene contraseña. Descargalo para verlo.'
  return `No pudimos cargar ${documentLabel}. Volvé a intentar.`
}

type Props = {
  src: string
  title: string
  className?: string
  /** Hides the header bar. */
  simple?: boolean
  /** Shows only the page of the document, without a background of its own. */
  flush?: boolean
  /**
   * Shows all pages, one below the other, without a scroll bar. Set this above a button that accepts an invoice format.
   * Otherwise the user would not see the footer or the next page, which could name a stranger's bank account.
   */
  fullHeight?: boolean
  item?: keyof typeof LABELS
  /** The visible page. Needed only if the caller changes the page. */
  page?: number
  onPageChange?: (page: number) => void
  onPages?: (pages: number) => void
}

function PdfDocumentView({
  src,
  title,
  className,
  simple,
  flush,
  fullHeight,
  item = 'factura',
  ...props
}: Props & { onRetry: () => void }) {
  const labels = LABELS[item]
  const { pdf, error } = usePdfDocument(src)
  const [ownPage, setOwnPage] = useState(1)
  const page = props.page ?? ownPage
  const pageCount = fullHeight && pdf ? pdf.numPages : 1
  const { area, status } = usePdfPages(pdf, page, pageCount)
  const framed = !simple && !flush
  const renderProblem = status === 'failed' && 'No pudimos mostrar esta página. Volvé a intentar.'
  const problem = error ? describeLoadError(error, labels.the) : renderProblem

  const reportPages = useEffectEvent((pages: number) => props.onPages?.(pages))
  useEffect(() => {
    if (pdf) reportPages(pdf.numPages)
  }, [pdf])

  function changePage(next: number) {
    setOwnPage(next)
    props.onPageChange?.(next)
  }

  return (
    <section
      aria-label={title}
      // If the preview does not fit on the printed sheet, move it to the next one. Otherwise the picture of the page
      // would be cut.
      className={classNames('min-w-0 print:break-inside-avoid', !flush && 'bg-soft print:bg-transparent', className)}
    >
      {framed && (
        <div className="flex h-12 items-center justify-between gap-3 border-b px-4">
          <span className="truncate font-semibold text-compact">{title}</span>
          {pdf && !problem && !fullHeight && (
            <Pager
              page={page}
              pages={pdf.numPages}
              onPage={changePage}
              labels={{ previous: 'Página anterior', next: 'Página siguiente', position: `${page} / ${pdf.numPages}` }}
            />
          )}
        </div>
      )}
      <div
        ref={area}
        tabIndex={framed ? 0 : undefined}
        className={classNames(
          'grid grid-cols-1 -outline-offset-2 *:col-start-1 *:row-start-1',
          flush && 'min-h-80 sm:min-h-110',
          framed && 'overflow-y-auto p-4 [scrollbar-gutter:stable]',
          framed && !fullHeight && 'max-h-190',
        )}
      >
        {problem ? (
          <FailedState
            message={problem}
            onRetry={(simple && !flush) || isPasswordProtected(error) ? undefined : props.onRetry}
          />
        ) : (
          <>
            {status !== 'rendered' && <DocScanLoader label={labels.reading} className="max-h-110" />}
            {/* Hide the pages but keep their space. If a scroll bar appeared and disappeared, the width would
                change and the pages would be rendered again. */}
            <div className={classNames('space-y-4', status !== 'rendered' && 'invisible')}>
              {Array.from({ length: pageCount }, (_, index) => (
                <canvas
                  key={index}
                  role="img"
                  aria-label={`Página ${page + index} ${labels.of}`}
                  className={classNames(
                    'mx-auto max-w-full print:max-h-[85vh] print:object-contain',
                    flush ? 'shadow-float' : 'rounded-sm',
                  )}
                />
              ))}
            </div>
          </>
        )}
      </div>
    </section>
  )
}

/**
 * Shows a PDF from our server, one page at a time, or all of them with `fullHeight`. The code that renders PDFs is
 * downloaded with the first preview.
 */
export function PdfPreview(props: Props) {
  const [attempt, setAttempt] = useState(0)
  return (
    <PageLanguageContext value="es">
      <PdfDocumentView key={`${attempt} ${props.src}`} {...props} onRetry={() => setAttempt(attempt + 1)} />
    </PageLanguageContext>
  )
}
