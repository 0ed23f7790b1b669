import { useQuery } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { sampleTable } from '../widgets.fixture.ts'
import { TableWidget } from './TableWidget.tsx'

const rows = () => page.getByText(/^F-\d+$/).elements().length

test('rows load fifty at a time, hidden columns are still searched, and they stay hidden', async () => {
  const table = <TableWidget d={sampleTable(120)} storageId="w1" />
  const first = await renderScreen(table)
  await expect.poll(rows).toBe(50)
  page.getByText('F-1049').element().scrollIntoView()
  await expect.poll(rows).toBe(100)
  await page.getByRole('button', { name: 'Comprobante' }).click()
  await expect.poll(rows).toBe(50)

  await page.getByRole('button', { name: 'Columnas (6/6)' }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Comercio' }).click()
  await userEvent.keyboard('{Escape}')
  await page.getByRole('searchbox').fill(' LANÚS')
  await expect.poll(rows).toBe(24)
  await expect.element(page.getByText('Total sin buscar')).toBeVisible()
  // The search finds what a row shows and what it stores.
  for (const [typed, found] of [
    ['vence hoy', 20],
    ['30/06/2026', 1],
    ['2026-06-30', 1],
  ] as const) {
    await page.getByRole('searchbox').fill(typed)
    await expect.poll(rows).toBe(found)
  }

  await first.unmount()
  await renderScreen(table)
  await page.getByRole('button', { name: 'Columnas (5/6)' }).click()
  await page.getByRole('menuitem', { name: 'Mostrar todas' }).click()
  expect(localStorage.getItem('brivok.cols.w1')).toBeNull()
})

test('subtotals keep currencies apart and mark missing amounts', async () => {
  const columnas = [
    { clave: 'estado', titulo: 'Estado', tipo: 'estado' },
    { clave: 'neto', titulo: 'Neto', tipo: 'monto' },
  ]
  const filas = [
    { estado: 'vencida', neto: 10 },
    { estado: 'vencida', neto: 5 },
    { estado: 'vencida', neto: 900, moneda: 'ARS' },
    { estado: 'en disputa', neto: 3 },
    { estado: 'en disputa', neto: null },
  ]
  await renderScreen(<TableWidget d={{ columnas, filas, totales: { neto: 918 } }} source={{ moneda: 'USD' }} />)
  await page.getByRole('combobox', { name: 'Agrupar por' }).click()
  await page.getByRole('option', { name: 'Estado' }).click()
  await expect.element(page.getByRole('row', { name: /^Vencida\s*3/ })).toHaveTextContent('Vencida3USD 15,00 $ 900,00')
  await expect.element(page.getByRole('row', { name: /^en disputa\s*2/ })).toHaveTextContent('en disputa2USD 3,00*')
  await expect.element(page.getByRole('row', { name: /^Total/ })).toHaveTextContent('Total—')
})

test('if marking a bill as paid fails, the error is shown until the next attempt works', async () => {
  const responses = [errorResponse(409, 'El banco ya informó el pago.')(), {}]
  const requests = fakeServer({ 'PUT /api/records/marca': () => responses.shift() })
  await renderScreen(<TableWidget d={sampleTable(5)} />)
  await page.getByRole('button', { name: 'Desmarcar' }).click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('El banco ya informó el pago.')
  await page.getByRole('button', { name: 'Marcar pagada' }).first().click()
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
  await expect
    .poll(() => requests.map(({ body }) => body))
    .toMatchObject([
      { ext_id: '4', estado: null },
      { plataforma: 'Edesur', entidad: 'facturas', ext_id: '0', estado: 'pagada' },
    ])
})

test('the next bill can be marked while the widgets are still refetching after the last one', async () => {
  const requests = fakeServer({ 'PUT /api/records/marca': {}, 'GET /api/slow': () => new Promise(() => {}) })
  function Board() {
    useQuery({ queryKey: ['widget', 'w1'], queryFn: () => fetch('/api/slow'), initialData: {} as Response })
    return <TableWidget d={sampleTable(4)} />
  }
  await renderScreen(<Board />)
  const marks = page.getByRole('button', { name: 'Marcar pagada' })
  for (const place of [0, 1, 2]) {
    await marks.nth(place).click()
    await expect.poll(() => requests.filter(({ method }) => method === 'PUT')).toHaveLength(place + 1)
  }
})

const SETTLEMENT = { fecha: '2026-06-18', plataforma: 'Payway', ext_id: '1', bruto: 100, neto: 90 }
const COLUMNS = [
  { clave: 'fecha', titulo: 'Fecha', tipo: 'fecha' },
  { clave: 'ext_id', titulo: 'Comprobante', tipo: 'texto' },
  { clave: 'neto', titulo: 'Neto', tipo: 'monto' },
]

test.for([undefined, COLUMNS])('in a narrow card, the amount is the second column', async (columnas) => {
  const heads = () => page.getByRole('columnheader').elements()
  for (const [width, second] of [
    [340, 'Neto'],
    [900, 'Comprobante'],
  ] as const) {
    const { unmount } = await renderScreen(
      <div style={{ width }}>
        <TableWidget d={{ columnas, filas: [SETTLEMENT] }} />
      </div>,
    )
    await expect.poll(() => heads()[1]?.textContent).toBe(second)
    await unmount()
  }
})
