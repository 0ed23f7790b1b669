import { asText } from '#base/values.ts'
import type { DeliveryLook } from '#core/api/invoicing/mailRecords.ts'
import type { Company } from '../../company/company.ts'
import { rejectRequest } from '../../demo.ts'
import { findUsableDesign } from './designs.ts'

export function parseMailAddress(sent: unknown): string {
  const address = asText(sent).trim()
  return /^[^\s@,;]+@[^\s@,;]+\.[^\s@,;]+$/.test(address)
    ? address
    : rejectRequest(400, `«${address}» no es un correo válido.`)
}

export const parseMailOptions = (company: Company, { designId, note }: Record<string, unknown>): DeliveryLook => ({
  designId: findUsableDesign(company, designId)?.id ?? null,
  note: asText(note).trim().slice(0, 2000),
})

export function requireConfirmation({ confirmed }: Record<string, unknown>) {
  if (confirmed !== true) rejectRequest(400, 'Falta tu confirmación.')
}
