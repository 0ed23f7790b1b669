import { type ChangeEvent, useRef } from 'react'
import { useFileDrop } from '#base/useFileDrop.ts'
import { classNames } from '#core/ui/classNames.ts'
import { UploadIcon } from '#locale/brivokUiIcons.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'
import { UploadResults } from './UploadResults.tsx'
import { useDocumentUpload } from './useDocumentUpload.ts'
import '#kit/motion.css'

const DROP_ZONE_CLASS =
  'relative flex min-h-40 flex-col items-center justify-center gap-1 overflow-hidden rounded-control border border-quiet border-dashed p-4 text-center transition-colors not-aria-disabled:hover:bg-soft aria-disabled:cursor-progress'

export function DocumentUpload() {
  const t = useTexts(documentTexts)
  const picker = useRef<HTMLInputElement>(null)
  const { progress, results, upload } = useDocumentUpload()
  const { dragging, dropTarget } = useFileDrop(({ files }) => upload([...files]))
  const progressText = progress && `${t('doc.processing')} ${progress.done} ${t('doc.of')} ${progress.total}…`

  function uploadChosenFiles({ target }: ChangeEvent<HTMLInputElement>) {
    void upload([...(target.files ?? [])])
    // Clear the input, so that choosing the same file again fires a change event.
    target.value = ''
  }

  return (
    <>
      <button
        type="button"
        {...dropTarget}
        // Not `disabled`: the button would lose the focus, and the browser would open a dropped file.
        aria-disabled={Boolean(progressText)}
        onClick={() => progressText || picker.current?.click()}
        className={classNames(DROP_ZONE_CLASS, dragging && !progressText && 'border-accent bg-accent-soft')}
      >
        <UploadIcon className="size-6 text-accent" />
        <span className="font-semibold tabular-nums">{progressText ?? t('doc.drop')}</span>
        <span className="max-w-md text-muted text-note">{t('doc.drop_hint')}</span>
        {progressText && (
          <span className="scan-sweep absolute inset-x-3 top-[calc(50%-52px)] h-px bg-accent/60 [--reach:100px] [--turn:1.9s]" />
        )}
      </button>
      <input
        ref={picker}
        type="file"
        hidden
        multiple
        accept=".pdf,.xml,text/xml,application/xml"
        onChange={uploadChosenFiles}
      />
      <p role="status" className="sr-only">
        {progressText ?? (results.length > 0 && t('doc.results'))}
      </p>
      {results.length > 0 && <UploadResults results={results} />}
    </>
  )
}
