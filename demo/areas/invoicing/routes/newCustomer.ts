import { asNumber, asText } from '#base/values.ts'
import type { CustomerLookup } from '#core/api/invoicing/setupRecords.ts'
import { extractDigits, isTaxId } from '../../../company/identifiers.ts'
import { nextId } from '../../../company/trade/newRecords.ts'
import { FINAL_CONSUMER } from '../../../company/trade/vouchers.ts'
import { type Demo, rejectRequest } from '../../../demo.ts'
import { parseBody, parseName } from '../../../routes/requestValues.ts'
import { type InvoicingContext, invoicingContext } from '../invoicingContext.ts'
import { formatTaxId, inventTaxpayer } from '../taxpayers.ts'
import { customerView } from '../views.ts'

const findCustomerByTaxId = ({ trade }: InvoicingContext, digits: string) =>
  trade.customers.find(({ taxId }) => taxId === formatTaxId(digits))

export default function addNewCustomerRoutes(demo: Demo) {
  demo.api.post('/invoicing/customers/lookup', async (c) => {
    const context = invoicingContext(demo, c, 'editar_datos')
    const digits = extractDigits((await parseBody(c)).cuit)
    const known = findCustomerByTaxId(context, digits)
    if (known) return c.json<CustomerLookup>({ customer: customerView(known) })
    return c.json<CustomerLookup>(isTaxId(digits) ? { suggested: inventTaxpayer(digits) } : {})
  })

  demo.api.post('/invoicing/customers', async (c) => {
    const context = invoicingContext(demo, c, 'editar_datos')
    const sent = await parseBody(c)
    const digits = extractDigits(sent.documentNumber)
    if (!isTaxId(digits)) rejectRequest(400, 'El CUIT no es válido.')
    if (findCustomerByTaxId(context, digits))
      rejectRequest(409, 'Ya tenés un cliente con ese CUIT. Buscalo de nuevo para usarlo.')
    const { customers } = context.trade
    const customer = {
      ...FINAL_CONSUMER,
      id: nextId('cli', customers),
      name: parseName(sent.name) || rejectRequest(400, 'Escribí la razón social.'),
      documentType: 80,
      taxId: formatTaxId(digits),
      vatCondition: asNumber(sent.vatCondition) ?? FINAL_CONSUMER.vatCondition,
      address: asText(sent.address).trim(),
    }
    customers.push(customer)
    return c.json(customerView(customer))
  })
}
