import type { Cents } from '#locale/money.ts'

export type CounterpartyType = 'cliente' | 'proveedor'
export type SubmissionKind = 'aviso_pago' | 'comprobante' | 'retencion'
export type SubmissionState = 'pendiente' | 'aprobado' | 'rechazado'
export type ReviewAction = 'aprobar' | 'rechazar'

type Counterparty = { tipo: CounterpartyType; contraparteNombre: string; contraparteCuit: string }

/** How to pay the company. Each field may be empty. `linkPagoUrl` is unchecked text that a user has typed. */
export type PaymentMeans = { cbuCobro: string; aliasCobro: string; linkPagoUrl: string }

/** A link to the public page. `activo` only means that it has not been revoked; it is still true after `expiraAt`. */
export type PortalLink = Counterparty & { id: string; activo: boolean; expiraAt: string }
export type NewPortalLink = Counterparty & PaymentMeans & { diasVigencia: number }
export type CreatedLink = { enlace: PortalLink; rutaPublica: string }

export type NewSubmission = {
  tipoEnvio: SubmissionKind
  moneda: 'ARS' | 'USD'
  montoCentavos: Cents
  medio: string
  referencia: string
}
export type PortalSubmission = NewSubmission & {
  id: string
  fecha: string
  contraparteNombre: string
  estado: SubmissionState
}
export type RecentSubmission = Omit<PortalSubmission, 'medio' | 'contraparteNombre'>

export type StatementLine = {
  id: string
  fecha?: string | null
  numero: string
  tipo: string
  estado: string
  totalCentavos: Cents
  saldoCentavos: Cents
  moneda: string
}

export type ClientPortalView = Counterparty &
  PaymentMeans & {
    empresaNombre: string
    mensajeBienvenida: string
    saldoArsCentavos: Cents
    saldoUsdCentavos: Cents
    comprobantes: StatementLine[]
    enviosRecientes: RecentSubmission[]
  }

export type DunningRule = {
  id: string
  nombre: string
  /** The number of days after an invoice's due date, or before it if negative. */
  diasOffset: number
  canal: 'whatsapp' | 'correo'
  plantilla: string
  activa: boolean
}
/** The rule as sent to the server. An invalid `diasOffset` is sent as null, and the server rejects it. */
export type NewDunningRule = Pick<DunningRule, 'nombre' | 'canal' | 'plantilla'> & { diasOffset: number | null }

export type DunningReminder = {
  invoiceRef: string
  diasOffset: number
  contraparteNombre: string
  importeCentavos: Cents
  moneda: string
  reglaNombre: string
  mensajePreview: string
}
