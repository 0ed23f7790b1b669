import { hasPermission } from '#core/access.ts'
import type { ListPage } from '#core/api/invoicing/listRecords.ts'
import type { Customer, InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import { VOUCHER_TYPES } from '../../../company/trade/vouchers.ts'
import type { Demo } from '../../../demo.ts'
import { pageOf } from '../../../routes/pageOf.ts'
import { designsOf } from '../designs.ts'
import { invoicingContext, taxIdSearchTexts } from '../invoicingContext.ts'
import { VAT_RATES } from '../vatRates.ts'
import { customerView, issuerView, productView } from '../views.ts'

export default function addInvoicingSetupRoutes(demo: Demo) {
  demo.api.get('/invoicing/setup', (c) => {
    const { session, trade, issuers } = invoicingContext(demo, c)
    const can = (permission: Permission) => hasPermission(session.user.access, permission)
    return c.json<InvoicingSetup>({
      issuers: issuers().map(issuerView),
      types: VOUCHER_TYPES,
      vat: VAT_RATES,
      products: trade.products.map(productView),
      designs: designsOf(session.organization, demo),
      customers: trade.customers.flatMap(({ id, name, email, active }) => (active ? { id, name, email } : [])),
      canEdit: can('editar_datos'),
      canEmit: can('emitir_facturas'),
      canSend: can('enviar_facturas'),
      canExport: can('exportar'),
      canSchedule: can('automatizar'),
      canConnect: can('conexiones'),
      canReadDocuments: can('ver_documentos'),
      canApproveDesign: can('editar_datos') && can('editar_tablero'),
      isGlobalAdmin: Boolean(session.user.systemAdmin),
    })
  })

  demo.api.get('/invoicing/customers', (c) => {
    const { active = 'active', ...query } = c.req.query()
    const customers = invoicingContext(demo, c).trade.customers.filter(
      (customer) => active === 'all' || customer.active === (active === 'active'),
    )
    const { rows, total, page, pages } = pageOf(
      customers,
      { ...query, sort: 'name', dir: 'asc' },
      {
        search: ({ name, taxId, email }) => [name, email, ...taxIdSearchTexts(taxId)],
        sorts: { name: ({ name }) => name },
        size: 30,
      },
    )
    return c.json<ListPage<Customer>>({ items: rows.map(customerView), total, page, pages })
  })
}
