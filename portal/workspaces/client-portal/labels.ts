import type { CounterpartyType, SubmissionKind, SubmissionState } from './records.ts'

export const PORTAL_PARTY_LABELS: Record<CounterpartyType, string> = { cliente: 'Cliente', proveedor: 'Proveedor' }

export const PORTAL_SUBMISSION_LABELS: Record<SubmissionState, string> = {
  pendiente: 'Pendiente de revisión',
  aprobado: 'Aprobado',
  rechazado: 'Rechazado',
}

export const submissionStateLabel = (state: SubmissionState) => PORTAL_SUBMISSION_LABELS[state] ?? state

export const SUBMISSION_KIND_LABELS: Record<SubmissionKind, string> = {
  aviso_pago: 'Aviso de pago',
  comprobante: 'Factura / Comprobante',
  retencion: 'Certificado de retención',
}
