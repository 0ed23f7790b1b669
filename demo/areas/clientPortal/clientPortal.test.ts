import { expect, test } from 'vitest'
import { DAY_MS } from '#locale/calendar.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { ClientPortalView, CreatedLink, DunningReminder } from '#workspaces/client-portal/records.ts'
import type { Organization } from '../../accounts.ts'
import { createDemoApp } from '../../app.ts'
import { companyOf } from '../../company/company.ts'
import { sumOf } from '../../company/sums.ts'
import { openCents, supplierBalance } from '../../company/trade/calculations.ts'
import type { Customer } from '../../company/trade/records.ts'

async function startDemo(today = '2026-06-26') {
  const { app, demo } = await createDemoApp({ pace: 0, today })
  const admin = await signIn(app, 'admin', '/portal')
  async function link(counterparty: object) {
    const body = { tipo: 'cliente', contraparteNombre: 'Nadie', diasVigencia: 2, ...counterparty }
    const { rutaPublica } = await admin.read<CreatedLink>('POST', '/enlaces', body)
    const visit = async (below = '', sent?: object) =>
      app.request(`/api/public${rutaPublica}${below}`, sent && { method: 'POST', body: JSON.stringify(sent) })
    const fetchView = async () => ((await (await visit()).json()) as { portal: ClientPortalView }).portal
    return { rutaPublica, visit, fetchView }
  }
  return { app, demo, admin, link, trade: companyOf(demo.organizations[0] as Organization, demo).trade }
}

const NOTICE = { tipoEnvio: 'aviso_pago', moneda: 'ARS', montoCentavos: 100 }

test("each counterparty's link shows the same balance as the company's records", async () => {
  const { link, trade } = await startDemo()
  for (const customer of trade.customers.slice(0, 6)) {
    const view = await (await link({ contraparteCuit: customer.taxId.replaceAll('-', '') })).fetchView()
    const invoices = trade.invoices.filter((invoice) => invoice.customer === customer && invoice.currency === 'ARS')
    expect(view.saldoArsCentavos).toBe(sumOf(invoices, (invoice) => openCents(invoice)))
  }
  for (const supplier of trade.suppliers) {
    const view = await (await link({ tipo: 'proveedor', contraparteNombre: supplier.name.toUpperCase() })).fetchView()
    expect(view.saldoUsdCentavos).toBe(supplierBalance(trade, supplier, 'USD'))
    const inPesos = view.comprobantes.filter(({ moneda }) => moneda === 'ARS')
    expect(view.saldoArsCentavos).toBe(sumOf(inPesos, ({ saldoCentavos }) => saldoCentavos))
  }
})

test("a link never opens another counterparty's account", async () => {
  const { link, trade } = await startDemo()
  const billed = trade.customers.filter((other) => trade.invoices.some(({ customer }) => customer === other))
  const [own, other] = billed as [Customer, Customer]
  const fetchVoucherIds = async (counterparty: object) =>
    (await (await link(counterparty)).fetchView()).comprobantes.map(({ id }) => id)
  const contraparteNombre = own.name

  const shown = await fetchVoucherIds({ contraparteNombre })
  expect(new Set(shown.map((id) => trade.invoices.find((invoice) => invoice.id === id)?.customer))).toEqual(
    new Set([own]),
  )
  for (const mistake of [{ contraparteCuit: '20-11111111-2' }, { contraparteCuit: other.taxId }, { tipo: 'proveedor' }])
    expect(await fetchVoucherIds({ contraparteNombre, ...mistake })).toEqual([])

  other.name = own.name
  expect(await fetchVoucherIds({ contraparteNombre })).toEqual([])
  expect(await fetchVoucherIds({ contraparteNombre, contraparteCuit: own.taxId })).toEqual(shown)
})

test('a link that was sent still opens its account after the counterparty gets a new name and CUIT', async () => {
  const { link, trade } = await startDemo()
  const customer = trade.invoices.find((invoice) => openCents(invoice) > 0)?.customer as Customer
  const { fetchView } = await link({ contraparteNombre: customer.name, contraparteCuit: customer.taxId })
  Object.assign(customer, { name: 'Otro nombre', taxId: '30-99999999-5' })
  expect((await fetchView()).comprobantes).not.toEqual([])
})

test('a link that fits two counterparties opens no account, not even after one of them is renamed', async () => {
  const { link, trade } = await startDemo()
  const billed = trade.customers.filter((other) => trade.invoices.some(({ customer }) => customer === other))
  const [own, other] = billed as [Customer, Customer]
  const { name } = own
  const mixed = await link({ contraparteNombre: name, contraparteCuit: other.taxId })
  other.name = name
  const shared = await link({ contraparteNombre: name })
  own.name = 'Otro nombre'
  for (const { fetchView } of [mixed, shared]) expect((await fetchView()).comprobantes).toEqual([])
})

test('a token is in no list, shows only its own payment notices, and stops working when it expires', async () => {
  const { admin, demo, link } = await startDemo()
  const [own, other] = [await link({}), await link({})]
  expect(await (await admin.call('GET', '/enlaces')).text()).not.toContain(own.rutaPublica.split('/')[2])
  expect((await own.visit('/submit', { ...NOTICE, montoCentavos: 0 })).status).toBe(400)
  await own.visit('/submit', NOTICE)
  expect((await own.fetchView()).enviosRecientes).toHaveLength(1)
  expect((await other.fetchView()).enviosRecientes).toEqual([])

  const later = demo.now() + 2 * DAY_MS
  demo.now = () => later
  expect([(await own.visit()).status, (await own.visit('/submit', NOTICE)).status]).toEqual([404, 404])
})

test('a user without edit permission changes nothing, and a payment notice is reviewed only once', async () => {
  const { app, admin } = await startDemo()
  const review = ['POST', '/envios/aviso-2/revisar', { accion: 'aprobar' }] as const
  expect((await (await signIn(app, 'ventas', '/portal')).call(...review)).status).toBe(403)
  expect([(await admin.call(...review)).status, (await admin.call(...review)).status]).toEqual([200, 409])
})

test.each(['2026-06-26', '2027-01-03'])(
  'on %s the first reminder stages apply, with all placeholders filled',
  async (today) => {
    const { admin } = await startDemo(today)
    const { pendientes } = await admin.read<{ pendientes: DunningReminder[] }>('GET', '/dunning/evaluar')
    expect(pendientes).not.toEqual([])
    for (const { mensajePreview, contraparteNombre } of pendientes) {
      expect(mensajePreview).toContain(contraparteNombre)
      expect(mensajePreview).not.toContain('{{')
    }
  },
)
