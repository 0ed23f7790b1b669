import type { DocumentAutomation, DocumentsOverview, InboxDocument } from '#core/api/documentRecords.ts'
import type { Organization } from '../../accounts.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { type Automation, DOCUMENT_KIND_LABELS, inboxOf, problemsOf, type ReceivedDocument } from './inbox.ts'

export function documentView(document: ReceivedDocument, { companies }: Organization): InboxDocument {
  const errores = problemsOf(document)
  return {
    id: document.id,
    emisor: document.issuer.name,
    numero: document.number,
    cliente: companies.find(({ id }) => id === document.company)?.nombre ?? null,
    fecha: document.date,
    total: centsToUnits(document.totalCents),
    valido: !errores.length,
    errores,
    envios: document.sendings.map(({ destination, state }) => ({ destino: destination.nombre, estado: state })),
  }
}

function automationView({ kind, destination, active }: Automation, all: ReceivedDocument[]): DocumentAutomation {
  const documents = all.filter((document) => document.kind === kind)
  const failureOf = ({ sendings }: ReceivedDocument) => sendings.find(({ reason }) => reason)?.reason
  return {
    id: kind,
    nombre: DOCUMENT_KIND_LABELS[kind],
    destino: destination?.nombre ?? null,
    documentos: documents.length,
    enviados: documents.filter(({ sendings }) => sendings.some(({ state }) => state === 'enviado')).length,
    fallas: documents.filter((document) => failureOf(document) || problemsOf(document).length).length,
    activo: active,
    ultimo_error: documents.map(failureOf).findLast(Boolean),
  }
}

export function documentsOverview({ demo, session: { organization }, matches }: Scope): DocumentsOverview {
  const { documents, destinations, automations } = inboxOf(organization, demo)
  const visible = documents.filter(matches)
  return {
    documentos: visible.toReversed().map((document) => documentView(document, organization)),
    destinos: destinations,
    automatizaciones: automations.map((automation) => automationView(automation, visible)),
  }
}
