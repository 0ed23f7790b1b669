import type { AgingBucket, ExceptionState, RootCause } from '#core/api/periodCloseRecords.ts'
import type { Texts } from '../useReconciliationTexts.ts'

export const rootCauseLabels = (t: Texts): Record<RootCause, string> => ({
  en_transito: t.pair('En tránsito / timing', 'In transit / timing'),
  comision_bancaria: t.pair('Comisión / arancel', 'Bank fee / commission'),
  impuesto_retencion: t.pair('Impuesto / retención', 'Tax / withholding'),
  cheque_pendiente: t.pair('Cheque pendiente', 'Outstanding check'),
  posible_duplicado: t.pair('Posible duplicado', 'Possible duplicate'),
  diferencia_importe: t.pair('Diferencia de importe', 'Amount variance'),
  sin_clasificar: t.pair('Sin clasificar', 'Unclassified'),
})

export const exceptionStateLabels = (t: Texts): Record<ExceptionState, string> => ({
  abierta: t.pair('Abierta', 'Open'),
  en_analisis: t.pair('En análisis', 'Investigating'),
  en_transito: t.pair('En tránsito', 'In transit'),
  ajustada: t.pair('Ajustada en Libros', 'Adjusted in Ledger'),
  resuelta: t.pair('Resuelta', 'Resolved'),
})

export const agingBucketLabels = (t: Texts): Record<AgingBucket, string> => ({
  '0_3': t.pair('0 a 3 días', '0–3 days'),
  '4_15': t.pair('4 a 15 días', '4–15 days'),
  '16_30': t.pair('16 a 30 días', '16–30 days'),
  mas_30: t.pair('Más de 30 días', '> 30 days overdue'),
})

/**
 * If a key has no label, adds the key itself as its label. Otherwise the select would show another option as selected.
 */
export const addMissingLabel = (labels: Record<string, string>, key: string) =>
  Object.hasOwn(labels, key) ? labels : { ...labels, [key]: key }
