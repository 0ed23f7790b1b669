// The open items of a reconciliation run, the certification of its period, and the audit of card fees.
import type { Cents } from '#locale/money.ts'
import type { Side } from './bankAccountingRecords.ts'

type BasisPoints = number

export type AgingBucket = '0_3' | '4_15' | '16_30' | 'mas_30'
export type ExceptionState = 'abierta' | 'en_analisis' | 'en_transito' | 'ajustada' | 'resuelta'
export type RootCause =
  | 'en_transito'
  | 'comision_bancaria'
  | 'impuesto_retencion'
  | 'cheque_pendiente'
  | 'posible_duplicado'
  | 'diferencia_importe'
  | 'sin_clasificar'

/** An open item of a run. `lado` and `rowId` identify it together. */
export type ReconciliationException = {
  lado: Side
  rowId: string
  fecha: string
  concepto: string
  referencia: string
  importeCentavos: Cents
  bucket: AgingBucket
  diasAntiguedad: number
  causa: RootCause
  estado: ExceptionState
  nota?: string | null
  /** The period from which the item was carried forward. */
  arrastradaDe?: string | null
  ledgerEntryId?: string | null
}

export type AgingBucketTotal = { bucket: AgingBucket; cantidad: number; importeAbsCentavos: Cents }
export type CauseCount = { causa: RootCause; cantidad: number }
export type ControlAuditEntry = { id: string; accion: string; actor: string; createdAt: string }

/** `preparado`, `certificado` or `reabierto`. Any other `estado` means that the period is open. */
export type PeriodCertification = { estado: string; preparadoPor?: string | null; aprobadoPor?: string | null }

export type ControlCenterData = {
  items: ReconciliationException[]
  aging: AgingBucketTotal[]
  porCausa: CauseCount[]
  certificacion?: PeriodCertification | null
  totalAbiertas: number
  importeAbiertoAbsCentavos: Cents
  totalResueltas: number
  /** Newest first. */
  auditoria: ControlAuditEntry[]
}

export type PaymentMedium = 'todos' | 'debito' | 'credito_1' | 'credito_cuotas' | 'qr' | 'transferencia'

/** The fee and the payout time agreed with a platform. */
export type FeeContract = {
  plataforma: string
  medioPago: PaymentMedium
  arancelBp: BasisPoints
  ivaSobreArancelBp: BasisPoints
  slaDiasHabiles: number
  toleranciaBp: BasisPoints
  notas?: string
}

export type AcquirerContract = FeeContract & { id: string }

export type FeeSlaItem = {
  id: string
  plataformaNombre: string
  medioPago: PaymentMedium
  fechaPresentacion?: string | null
  fechaPago: string
  brutoCentavos: Cents
  comisionRealCentavos: Cents | null
  tasaRealBp: BasisPoints | null
  comisionEsperadaCentavos: Cents | null
  tasaContractualBp: BasisPoints | null
  /** The charged fee minus the agreed one. */
  desvioComisionCentavos: Cents | null
  sobrecargo: boolean
  diasHabilesReales: number | null
  slaContractualDias: number | null
  demorado: boolean
  diasDemora: number
}

export type FeeSlaReport = {
  brutoTotalCentavos: Cents
  totalLiquidaciones: number
  conContrato: number
  comisionRealTotalCentavos: Cents
  comisionEsperadaTotalCentavos: Cents
  sobrecargoTotalCentavos: Cents
  cantidadSobrecargos: number
  cumplimientoSlaPct: number | null
  cantidadDemoradas: number
  capitalDemoradoCentavos: Cents
  contratos: AcquirerContract[]
  porPlataforma: Array<{ plataforma: string; plataformaNombre: string }>
  items: FeeSlaItem[]
}
