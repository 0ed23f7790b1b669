/*
 * Reads one uploaded file, adds the invoice to the inbox and sends it if an automation asks for
 * it. `receiveDocument` turns each outcome into a result, so one damaged file does not stop the
 * others in the same request.
 */
import { asRecord, asText } from '#base/values.ts'
import type { DocumentUploadResult } from '#core/api/documentRecords.ts'
import { DOCUMENT_KIND_LABELS, type Inbox, problemsOf, type ReceivedDocument } from './inbox.ts'
import { parseSampleInvoice } from './sampleFiles.ts'

/** Adds a document and runs its automation. Returns a text about what was done, or null if there is no automation. */
function addDocument({ documents, automations }: Inbox, document: ReceivedDocument) {
  // The number alone is not enough, as two issuers can use the same one.
  const isSame = ({ issuer, number }: ReceivedDocument) =>
    issuer.taxId === document.issuer.taxId && number === document.number
  if (documents.some(isSame)) return 'Ya estaba entre los documentos leídos.'
  // The document is stored before the checks, so one with problems stays in the inbox but is not
  // sent.
  documents.push(document)
  const problems = problemsOf(document)
  if (problems.length) return `Leído, pero hay que revisarlo. ${problems.join(' ')}`
  const destination = automations.find(({ kind, active }) => active && kind === document.kind)?.destination
  if (!destination) return null
  // A simulated sending is only mentioned in the text and leaves `sendings` empty.
  if (!destination.envio_real) return `Leído. El envío a ${destination.nombre} fue una simulación.`
  document.sendings.push({ destination, state: 'enviado' })
  return `Leído y enviado a ${destination.nombre}.`
}

export function receiveDocument(inbox: Inbox, upload: unknown, company: string): DocumentUploadResult {
  const { name, text } = asRecord(upload)
  // The result for a file with no reader, and the base for the other results.
  const unread = { archivo: asText(name), reconocido: null, resultado: null }
  try {
    const document = parseSampleInvoice(asText(text), company)
    return document
      ? { ...unread, reconocido: DOCUMENT_KIND_LABELS[document.kind], resultado: addDocument(inbox, document) }
      : unread
  } catch {
    return { ...unread, error: 'El XML está incompleto o dañado.' }
  }
}
