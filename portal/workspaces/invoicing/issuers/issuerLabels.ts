import type { IssuerMode } from '#core/api/invoicing/setupRecords.ts'

export const MODE_CHOICES = { production: 'Comprobantes reales', homologation: 'Pruebas sin validez fiscal' }

export const modeStatus = (mode?: IssuerMode) =>
  mode === 'production' ? 'Facturación real' : MODE_CHOICES.homologation

export const isWholeCuit = (digits: string) => /^\d{11}$/.test(digits)
