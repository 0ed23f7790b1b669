import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { InboxDocument } from '#core/api/documentRecords.ts'
import { NoticeIcon } from '#locale/brivokUiIcons.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'
import { DocumentDrawer } from '../DocumentDrawer.tsx'
import { findFailedSendings } from '../documentLabels.tsx'

/** Lists the documents of an upload that need review: those that failed a check or could not be sent. */
export function DocumentsToReview({ documents }: { documents: InboxDocument[] }) {
  const t = useTexts(documentTexts)
  const [open, setOpen] = useState<InboxDocument>()
  const title = t('doc.count_review', { n: documents.length })
  const reasonsOf = (document: InboxDocument) =>
    joinWithDots(
      !document.valido && document.errores?.join(' '),
      ...findFailedSendings(document).map(({ destino }) => `${destino}: ${t('doc.fail')}`),
    )
  return (
    <section aria-label={title} className="rounded-control bg-warn-soft p-1.5 text-note text-warn">
      <h4 className="flex items-center gap-2 p-1.5 font-semibold text-compact">
        <NoticeIcon className="size-4 shrink-0" />
        {title}
      </h4>
      <ul className="max-h-44 overflow-y-auto">
        {documents.map((document) => (
          <li key={document.id}>
            <button
              type="button"
              onClick={() => setOpen(document)}
              className="wrap-anywhere group grid w-full rounded-compact py-1.5 pr-1.5 pl-7.5 text-left -outline-offset-2"
            >
              <span className="font-semibold text-ink group-hover:underline">
                {document.emisor} · <span className="inline-block">{document.numero}</span>
              </span>{' '}
              {reasonsOf(document)}
            </button>
          </li>
        ))}
      </ul>
      {open && <DocumentDrawer document={open} onClose={() => setOpen(undefined)} />}
    </section>
  )
}
