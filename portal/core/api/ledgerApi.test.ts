import { expect, test, vi } from 'vitest'
import { createDemoApp } from '#demo/app.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { ledgerApi as books } from './ledgerApi.ts'

test('a write to the books whose response was lost counts as done if the server did it', async () => {
  const { app, faults } = await createDemoApp({ pace: 0, today: '2026-12-31' })
  const { headers } = await signIn(app, 'admin')
  vi.stubGlobal('fetch', (address: string, options: RequestInit) => app.request(address, { ...options, headers }))
  faults.add({ method: 'POST', status: 500, afterWork: true, times: 99 })
  const company = 'logistica'
  const lineas = [
    { cuenta: 'caja', debeCentavos: 5 },
    { cuenta: 'ventas', haberCentavos: 5 },
  ]
  const entry = { fecha: '2026-12-01', glosa: 'Venta', lineas }

  await books.adoptarPlan(company)
  await books.guardarCuenta(company, { codigo: '5.4.09', nombre: 'Redondeos', tipo: 'egreso' })
  await books.crearEjercicio(company, { desde: '2026-01-01', hasta: '2026-12-31' })
  const findNew = async () => (await books.asientos(company)).items[0]
  const { id } = await books.guardarAsiento(company, entry, undefined, findNew)
  expect((await books.contabilizar(company, id)).numero).toBe(1)
  expect((await books.anular(company, id)).reversion.numero).toBe(2)
  await books.cerrarPeriodo(company, '2026-01')
  await books.reabrirPeriodo(company, '2026-01')
  await books.solicitarCierre(company, 'ej-2026-01')
})
