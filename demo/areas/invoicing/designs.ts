import type { InvoiceDesign } from '#core/api/invoicing/setupRecords.ts'
import type { Organization } from '../../accounts.ts'
import type { Company } from '../../company/company.ts'
import type { Issuer } from '../../company/trade/records.ts'
import { isBilled } from '../../company/trade/vouchers.ts'
import { rejectRequest, statePerOwner } from '../../demo.ts'
import { findById } from '../../routes/requestValues.ts'
import { renderInvoicePdf } from './invoicePdf.ts'

export type Design = InvoiceDesign & { id: string; revision: number }

const sampleDesigns = (secondIssuer = 'pruebas'): Design[] => [
  { id: 'dis-1', name: 'Institucional', color: '#2a187c', footer: 'Gracias por elegirnos.', revision: 1 },
  { id: 'dis-2', name: 'Mayoristas', color: '#0f6b5c', footer: 'Pagos por transferencia.', revision: 1 },
  {
    id: 'dis-3',
    name: 'Formato de reparto',
    color: '#9a3412',
    footer: 'Controlá la mercadería al recibirla.',
    issuerId: secondIssuer,
    hasTemplate: true,
    approved: true,
    revision: 2,
  },
  {
    id: 'dis-4',
    name: 'Formato renovado',
    color: '#0b4f8a',
    footer: 'Hacé tu próximo pedido por WhatsApp.',
    issuerId: 'insumos',
    layout: true,
    approved: false,
    revision: 1,
  },
]

export const designsOf = statePerOwner(({ sample, companies }: Organization) =>
  sample ? sampleDesigns(companies[1]?.id) : [],
)

export const needsApproval = ({ layout, hasTemplate }: Design) => Boolean(layout || hasTemplate)

export const findDesign = ({ organization, demo }: Company, id: unknown) =>
  findById(designsOf(organization, demo), id, 'ese diseño')

/**
 * Returns a design that an invoice may use. Without an id, it is the company's standard design, which has no record.
 */
export function findUsableDesign(company: Company, id: unknown) {
  const design = id ? findDesign(company, id) : undefined
  if (design && needsApproval(design) && !design.approved)
    rejectRequest(409, 'Antes de usar ese formato, revisalo y aprobalo en Diseños.')
  return design
}

/** Returns the design that the issuer's new invoices have by default. */
export const defaultDesignOf = ({ organization, demo }: Company, issuer: Issuer) =>
  designsOf(organization, demo).findLast(({ approved, issuerId }) => approved && issuerId === issuer.id)

/** Returns a preview of a design, with the lines of a recent invoice and a made-up customer. */
export function renderDesignPreview({ trade }: Company, design: Design) {
  const issuer = trade.issuers.find(({ id }) => id === design.issuerId)
  const model = trade.invoices.findLast((invoice) => isBilled(invoice) && !invoice.associated)
  if (!model) rejectRequest(409, 'Todavía no hay una factura con la que mostrar el formato.')
  const customer = { ...model.customer, id: '', name: 'Cliente de ejemplo' }
  return renderInvoicePdf({ ...model, issuer: issuer ?? model.issuer, customer, number: null, cae: null }, design)
}
