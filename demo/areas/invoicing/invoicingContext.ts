import type { Permission } from '#core/api/sessionRecords.ts'
import type { Session } from '../../accounts.ts'
import { companyOf } from '../../company/company.ts'
import { type Demo, rejectRequest } from '../../demo.ts'
import { requirePermission } from '../../routes/requirePermission.ts'
import { scopeOf } from '../../routes/scopeOf.ts'

/**
 * Returns the records that a request to invoicing may use. The user must be allowed to see invoices, and have
 * `permissions`.
 */
export function invoicingContext(
  demo: Demo,
  { var: { session } }: { var: { session: Session } },
  ...permissions: Permission[]
) {
  for (const permission of ['ver_facturacion', ...permissions] as const) requirePermission(session, permission)
  const scope = scopeOf(demo, session)
  const company = companyOf(session.organization, demo)
  const { trade } = company
  const findInvoice = (id: unknown) => trade.invoices.find((invoice) => invoice.id === id && scope.matches(invoice))
  return {
    session,
    scope,
    company,
    trade,
    issuers: () => trade.issuers.filter(scope.matches),
    issuer: (id: unknown) =>
      trade.issuers.find((issuer) => issuer.id === id && scope.matches(issuer)) ??
      rejectRequest(404, 'No encontramos ese emisor.'),
    /** Oldest first. */
    invoices: () => trade.invoices.filter(scope.matches),
    findInvoice,
    invoice: (id: unknown) => findInvoice(id) ?? rejectRequest(404, 'No encontramos ese comprobante.'),
  }
}

export type InvoicingContext = ReturnType<typeof invoicingContext>

/** Returns a CUIT with and without its dashes, because users search for both. */
export const taxIdSearchTexts = (taxId: string | null) => [taxId, taxId?.replaceAll('-', '')]
