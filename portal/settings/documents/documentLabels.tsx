import type { DocumentSending, InboxDocument } from '#core/api/documentRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'

/** Formats the document's date. Returns a dash if the text that was read from the document is not a date. */
export const formatDocumentDate = ({ fecha }: InboxDocument) =>
  /^\d{4}-\d\d-\d\d$/.test(fecha) ? formatDate(fecha) : MISSING

export function sendingStatus({ estado }: DocumentSending) {
  if (estado === 'enviado') return { tone: 'ok', label: 'doc.sent' } as const
  if (estado === 'duplicado') return { tone: 'neutral', label: 'doc.dup' } as const
  return { tone: 'bad', label: 'doc.fail' } as const
}

export function ValidityPill({ valido }: Pick<InboxDocument, 'valido'>) {
  const t = useTexts(documentTexts)
  return <Pill tone={valido ? 'ok' : 'warn'}>{t(valido ? 'doc.ok' : 'doc.review')}</Pill>
}
