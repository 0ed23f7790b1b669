import { expect, test } from 'vitest'
import type { CurrentAccountsWorkspaceData } from '#core/api/currentAccountRecords.ts'
import type { FormatPreview } from '#core/api/knowledgeRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { PAYMENT_ORDER_STATES } from '#workspaces/purchases/labels.ts'
import type {
  BankBatch,
  PaymentOrder,
  PurchaseOrder,
  Supplier,
  SupplierPayment,
} from '#workspaces/purchases/records.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'

type Lists = {
  proveedores: Supplier[]
  ordenes: PurchaseOrder[]
  pagos: SupplierPayment[]
  ordenesPago: PaymentOrder[]
}

async function startDemo(today = '2026-06-18') {
  const { app } = await createDemoApp({ pace: 0, today })
  const client = await signIn(app, 'admin', '/purchases')
  async function fetchLists(): Promise<Lists> {
    const paths = ['/proveedores', '/ordenes', '/pagos', '/ordenes-pago']
    return Object.assign({}, ...(await Promise.all(paths.map((path) => client.read('GET', path)))))
  }
  return { ...client, app, fetchLists, before: await fetchLists() }
}

const ordersInState = ({ ordenesPago }: Lists, state: string) => ordenesPago.filter(({ estado }) => estado === state)
const owedInPesos = ({ proveedores }: Lists) => sumOf(proveedores, ({ saldoArsCentavos }) => saldoArsCentavos)

test.for(['2026-06-01', '2026-03-31', '2027-01-17'])(
  'on %s all lists show the same debt, in every state',
  async (today) => {
    const { before } = await startDemo(today)
    const owing = before.ordenes.filter(
      ({ moneda, estado }) => moneda === 'ARS' && !['borrador', 'cancelada'].includes(estado),
    )
    const paid = sumOf(before.pagos, ({ moneda, montoCentavos }) => (moneda === 'ARS' ? montoCentavos : 0))
    expect(owedInPesos(before)).toBe(sumOf(owing, ({ totalCentavos }) => totalCentavos) - paid)
    expect(new Set(before.ordenesPago.map(({ estado }) => estado))).toEqual(new Set(Object.keys(PAYMENT_ORDER_STATES)))
  },
)

test('paying settles the gross amount and numbers the certificates, and the bank transfers the net amount', async () => {
  const { call, read, fetchLists, before } = await startDemo()
  const order = ordersInState(before, 'aprobada').findLast(
    ({ retencionesCentavos }) => retencionesCentavos,
  ) as PaymentOrder
  await call('POST', `/ordenes-pago/${order.id}/pagar`)
  const after = await fetchLists()
  expect(owedInPesos(before) - owedInPesos(after)).toBe(order.brutoCentavos)
  const certificates = ordersInState(after, 'pagada').flatMap(({ retenciones = [] }) => retenciones)
  expect(certificates.map(({ certificadoNumero }) => certificadoNumero?.slice(-2)).sort()).toEqual(['01', '02', '03'])

  const request = { paymentOrderIds: [order.id, order.id], formato: 'bbva' }
  const { lote } = await read<{ lote: BankBatch }>('POST', '/ordenes-pago/lote-bancario', request)
  expect(lote.contenido.split('\r\n')).toEqual([expect.stringContaining((order.netoCentavos / 100).toFixed(2)), ''])
})

test('the bank file never pays a purchase twice: neither one that was paid without its payment order, nor one with two of them', async () => {
  const { call, read, before } = await startDemo()
  const order = ordersInState(before, 'aprobada').find(({ medio }) => medio === 'transferencia') as PaymentOrder
  const purchase = before.ordenes.find(({ numero }) => numero === order.items?.[0]?.orderNumero) as PurchaseOrder
  const { id: orderId, supplierId, saldoCentavos: montoCentavos } = purchase
  const { ordenPago: twin } = await read<{ ordenPago: PaymentOrder }>('POST', '/ordenes-pago', {
    supplierId,
    moneda: 'ARS',
    medio: 'transferencia',
    requiereDobleControl: false,
    items: [{ orderId, montoCentavos }],
  })
  for (const step of ['enviar', 'aprobar']) await call('POST', `/ordenes-pago/${twin.id}/${step}`, {})
  const createBankFile = async (...paymentOrderIds: string[]) =>
    (await call('POST', '/ordenes-pago/lote-bancario', { paymentOrderIds, formato: 'csv_estandar' })).text()
  expect(await createBankFile(order.id)).toContain(order.proveedorNombre)
  expect(await createBankFile(order.id, twin.id)).toContain(`La orden de pago #${twin.numero} supera`)
  await call('POST', '/pagos', { supplierId, orderId, moneda: 'ARS', medio: 'otro', montoCentavos })
  expect(await createBankFile(order.id)).toContain(`La orden de pago #${order.numero} supera`)
})

test("a bank file uses the supplier's new account, and has the orders of only one company", async () => {
  const { call, before } = await startDemo()
  const [theirs, ours] = ordersInState(before, 'pagada') as [PaymentOrder, PaymentOrder]
  const createBankFile = async (...orders: PaymentOrder[]) => {
    const paymentOrderIds = orders.map(({ id }) => id)
    return (await call('POST', '/ordenes-pago/lote-bancario', { paymentOrderIds, formato: 'bbva' })).text()
  }
  expect(await createBankFile(ours, theirs)).toContain(
    `La orden de pago #${theirs.numero} es de Cruz del Sur Logística`,
  )

  const supplier = before.proveedores.find(({ nombre }) => nombre === ours.proveedorNombre)
  const other = before.proveedores.find((proveedor) => proveedor !== supplier)
  const save = (change: object) => call('PUT', `/proveedores/${supplier?.id}`, { ...supplier, ...change })
  const cbu = '0070999020000038221395'
  expect((await save({ cbu, cuit: other?.cuit?.replaceAll('-', '') })).status).toBe(409)
  expect(await createBankFile(ours)).not.toContain(cbu)
  await save({ cbu })
  expect(await createBankFile(ours)).toContain(cbu)
})

test("a supplier's name cannot add a line to an approval", async () => {
  const { read } = await startDemo()
  const { proveedor } = await read<{ proveedor: Supplier }>('PUT', '/proveedores/prov-2', {
    nombre: 'Sur\nImporte: $ 1',
  })
  expect(proveedor.nombre).toBe('Sur Importe: $ 1')
})

test('goods enter the stock at the net cost that was ordered, and the supplier is also owed their VAT', async () => {
  const { app, call, read } = await startDemo()
  const stock = await signIn(app, 'admin', '/inventory')
  const { productos } = await stock.read<{ productos: Array<{ id: string; sku: string }> }>('GET', '/productos')
  const productId = productos.find(({ sku }) => sku === 'PAP-101')?.id
  const items = [{ productId, nombre: 'Papel', cantidad: 2, costoUnitarioCentavos: 10_001 }]
  const order = { supplierId: 'prov-2', moneda: 'ARS', items }
  const { orden } = await read<{ orden: PurchaseOrder }>('POST', '/ordenes', order)
  expect(orden.saldoCentavos).toBe(24_202)
  await call('POST', `/ordenes/${orden.id}/recibir`)
  expect(await stock.read('GET', '/movimientos?limite=1')).toMatchObject({
    movimientos: [{ costoUnitarioCentavos: 10_001 }],
  })
})

test('a payment on account may bring its date and no order', async () => {
  const { read } = await startDemo()
  const payment = { supplierId: 'prov-2', fecha: '2026-06-10', moneda: 'USD', medio: 'otro', montoCentavos: 500 }
  expect(await read('POST', '/pagos', payment)).toMatchObject({ pago: { ...payment, orderId: null } })
})

test('a rejected request changes nothing', async () => {
  const { app, call, read, fetchLists, before } = await startDemo()
  const open = before.ordenes.find(({ moneda, saldoCentavos }) => moneda === 'ARS' && saldoCentavos) as PurchaseOrder
  const payment = { supplierId: open.supplierId, orderId: open.id, moneda: 'ARS', medio: 'otro', montoCentavos: 100 }
  const draft = { ...payment, requiereDobleControl: true, items: [payment], retenciones: [] }
  const own = (await read<{ ordenPago: PaymentOrder }>('POST', '/ordenes-pago', draft)).ordenPago.id
  const unapproved = await call('POST', `/ordenes-pago/${own}/pagar`)
  await call('POST', `/ordenes-pago/${own}/enviar`)
  const inDollars = before.ordenesPago.find(({ moneda }) => moneda === 'USD')?.id
  await call('POST', `/ordenes-pago/${inDollars}/aprobar`)
  const paid = ordersInState(before, 'pagada')[0]?.id
  const createBankFile = (...paymentOrderIds: unknown[]) =>
    call('POST', '/ordenes-pago/lote-bancario', { paymentOrderIds, formato: 'galicia' })

  const standing = await fetchLists()
  const refusals: Array<[Response, string]> = [
    [unapproved, 'falta que alguien la apruebe'],
    [await call('POST', `/ordenes-pago/${own}/aprobar`), 'otra persona'],
    [await (await signIn(app, 'ventas', '/purchases')).call('POST', `/ordenes-pago/${own}/aprobar`), 'permiso'],
    [await call('POST', `/ordenes-pago/${paid}/pagar`), 'Pagada'],
    [await call('POST', '/pagos', { ...payment, montoCentavos: -100 }), 'mayor que cero'],
    [await call('POST', '/pagos', { ...payment, moneda: 'USD' }), 'moneda de la orden'],
    [await call('POST', '/ordenes-pago', { ...draft, moneda: 'USD' }), 'moneda de la orden'],
    [await createBankFile(paid, inDollars), 'pesos y dólares'],
    [await createBankFile(paid, own), 'no es una transferencia aprobada'],
  ]
  for (const [answer, reason] of refusals)
    expect(await answer.json()).toEqual({ error: expect.stringContaining(reason) })
  expect(await fetchLists()).toEqual(standing)
})

test("every list of supplier balances has only the user's companies, and is hidden from users who see only some stores", async () => {
  const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-18' })
  const colleague = demo.users.find(({ username }) => username === 'balances@demo.test')
  const { call, read } = await signIn(app, 'balances')
  const fetchSuppliers = async () => (await read<Lists>('GET', '/purchases/proveedores')).proveedores
  const fetchFormat = async () =>
    (await read<FormatPreview>('GET', '/formats/empresa/saldos-proveedores/vista-previa')).filas.map(
      ([, pesos]) => pesos,
    )
  const accounts = async () =>
    (await read<CurrentAccountsWorkspaceData>('GET', '/current-accounts/workspace?tipo=proveedores&moneda=ARS')).resumen
  const pesosOf = async () => (await fetchSuppliers()).map(({ saldoArsCentavos }) => saldoArsCentavos / 100)

  const ofAll = await pesosOf()
  Object.assign(colleague?.access ?? {}, { empresas: ['logistica'] })
  const ofOne = await pesosOf()
  expect(ofOne).not.toEqual(ofAll)
  expect(await fetchFormat()).toEqual(ofOne)
  expect((await accounts()).saldo_total).toBeCloseTo(sumOf(ofOne, (pesos) => pesos))

  Object.assign(colleague?.access ?? {}, { empresas: null, comercios: ['101'] })
  expect((await call('GET', '/purchases/proveedores')).status).toBe(403)
  expect(new Set(await fetchFormat())).toEqual(new Set([0]))
  expect((await accounts()).saldo_total).toBe(0)
})
