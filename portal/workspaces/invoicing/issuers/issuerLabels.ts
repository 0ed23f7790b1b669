import type { IssuerMode } from '#core/api/invoicing/setupRecords.ts'

export const MODE_LABELS = { production: 'Comprobantes reales', homologation: 'Pruebas sin validez fiscal' }

export const modeStatusLabel = (mode?: IssuerMode) =>
  mode === 'production' ? 'Facturación real' : MODE_LABELS.homologation

export const isCompleteCuit = (digits: string) => /^\d{11}$/.test(digits)
