import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createStore, useStore } from '#base/store.ts'
import type { InvoicesWorkspaceData } from '#core/api/billRecords.ts'
import type { RecordMark } from '#core/api/boardRecords.ts'
import { SectionFilterContext } from '#kit/sections/SectionFilterContext.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { sampleBill, sampleBillDetail, sampleBillsData } from './bills.fixture.ts'
import { InvoicesWorkspace } from './InvoicesWorkspace.tsx'

const [LIST, DETAIL, MARK] = [
  'GET /api/invoices-workspace',
  'GET /api/invoices-workspace/detail',
  'PUT /api/records/marca',
]
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const rows = () => button(/^Ver detalle de/).elements()

beforeEach(() => page.viewport(1280, 1400))

/** Renders the workspace and returns a function that changes its props, or removes it if called with undefined. */
async function renderWorkspace(first: WorkspaceProps<InvoicesWorkspaceData>) {
  const props = createStore<typeof first | undefined>(first)
  const section = { setHidePeriod: vi.fn() }
  function Widget() {
    const own = useStore(props)
    return <SectionFilterContext value={section}>{own && <InvoicesWorkspace {...own} />}</SectionFilterContext>
  }
  await renderScreen(<Widget />)
  return { hand: props.set, hidesPeriod: () => section.setHidePeriod.mock.lastCall?.[0] }
}

test('marking a bill as paid updates its row, detail and figure, and the CSV file contains all three pages', async () => {
  let paid = false
  const billOf = (id: number) => sampleBill(id, paid && id === 1 ? { estado: 'pagada', pagada: true } : {})
  function pageOf(pagina: number) {
    const data = sampleBillsData([billOf(pagina)])
    const sums = { pendiente: 40, vencidas: 30, por_vencer_7d: 20, facturado: 50 }
    const monedas = data.monedas.map((summary) => ({ ...summary, ...sums, pendiente_n: paid ? 2 : 3 }))
    return { ...data, monedas, pagina, total_paginas: 3, total_filas: 3 }
  }
  const marks: RecordMark[] = []
  fakeServer({
    [LIST]: ({ query }) => pageOf(Number(query.get('pagina'))),
    [DETAIL]: () => sampleBillDetail(billOf(1)),
    [MARK]({ body }) {
      marks.push(body as RecordMark)
      paid = marks.at(-1)?.estado === 'pagada'
    },
  })
  await renderWorkspace({ d: pageOf(1) })
  await expect.poll(rows).toHaveLength(3)
  for (const tile of [
    /^Pendiente de pago \$\s40,00/,
    /^Facturas vencidas \$\s30,00/,
    /^Vencen en 7 días \$\s20,00/,
    /^Facturado del período \$\s50,00/,
  ])
    await expect.element(button(tile)).toBeVisible()
  await button('Ver detalle de N-1').click()
  await button('Marcar pagada').click()

  await expect.element(page.getByText('Marcada como pagada manualmente en el panel.')).toBeVisible()
  await expect.element(button(/^Pendiente de pago/)).toMatchTextContent('2 fact.')
  await expect.element(page.getByRole('cell', { name: 'Pagada', exact: true })).toBeVisible()
  expect(rows()).toHaveLength(3)
  await button('Quitar marca pagada').click()
  await expect.element(button(/^Pendiente de pago/)).toMatchTextContent('3 fact.')
  const record = { plataforma: 'Edesur', entidad: 'facturas', ext_id: 'gasto-1' }
  expect(marks).toEqual([
    { ...record, estado: 'pagada' },
    { ...record, estado: null },
  ])

  const saved = vi.spyOn(URL, 'createObjectURL')
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  await button('Evolución 6m').click()
  await button('CSV').click()
  await expect
    .poll(async () => (await (saved.mock.lastCall?.[0] as Blob | undefined)?.text())?.split('\n'))
    .toEqual([
      'Estado,Vencimiento,Emisión,Proveedor,Comprobante,Sucursal,Moneda,Importe',
      ...[1, 2, 3].map((id) => `vencida,2026-06-15,2026-06-03,Edesur,N-${id},Quilmes,ARS,1200.5`),
    ])
})

test("if marking a bill as paid is rejected, the error is shown in the open bill, or with the bill's name if another one is open", async () => {
  const d = sampleBillsData([sampleBill(1), sampleBill(2)])
  fakeServer({
    [LIST]: d,
    [DETAIL]: sampleBillDetail(sampleBill(1)),
    [MARK]: errorResponse(409, 'El mes está cerrado.'),
  })
  await renderWorkspace({ d })
  await button('Ver detalle de N-1').click()
  await button('Marcar pagada').click()
  await expect.element(page.getByRole('table').getByRole('alert')).toHaveTextContent('El mes está cerrado.')
  await button('Ver detalle de N-2').click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('Edesur N-1: El mes está cerrado.')
})

test('if the outcome of marking a bill is unknown, the message says that it may have been saved', async () => {
  let unpaid = [sampleBill(1), sampleBill(2)]
  fakeServer({
    [LIST]: () => sampleBillsData(unpaid),
    [DETAIL]: sampleBillDetail(sampleBill(1)),
    [MARK]() {
      unpaid = [sampleBill(2)]
      return new Response('', { status: 500 })
    },
  })
  await renderWorkspace({})
  await button('Ver detalle de N-1').click()
  await button('Marcar pagada').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent(/^Edesur N-1: .*puede que ya esté hecho/)
})

test('a response without summaries is shown as an error, and the controls stay', async () => {
  const d = sampleBillsData([sampleBill(1)])
  fakeServer({ [LIST]: { ...d, monedas: null } })
  await renderWorkspace({
    d: { ...d, monedas: d.monedas.flatMap((summary) => [summary, { ...summary, moneda: 'USD' }]) },
  })
  await button('Impagas').click()
  await expect.element(button(/^Pendiente de pago/)).not.toBeInTheDocument()
  await expect.element(button('Volver a intentar')).toBeVisible()
  await expect.element(button('Impagas')).toBeVisible()
  await expect.element(button('ARS')).toHaveAttribute('aria-pressed', 'true')
})

test("if the section's filters hide all bills, the workspace does not say that none are loaded", async () => {
  const d = { ...sampleBillsData([]), monedas: [], evolucion: [] }
  await renderWorkspace({ preview: true, d, filtros: { comercio: 'lanus' } })
  await expect.element(page.getByText('No encontramos facturas con estos filtros.')).toBeVisible()
})

test('if the server does not count the overdue bills, their amount still shows that there are some', async () => {
  const data = sampleBillsData([sampleBill(1)])
  const d = { ...data, monedas: data.monedas.map((summary) => ({ ...summary, vencidas_n: undefined })) }
  fakeServer()
  await renderWorkspace({ d })
  await expect.element(button(/^Facturas vencidas.*Requieren gestión/)).toBeVisible()
})

test('users who may only read see the items, the direct debit and further data, but no button to mark the bill as paid', async () => {
  const d = { ...sampleBillsData([sampleBill(1)]), puede_editar_marca: false }
  const line = { descripcion: 'Tasa', familia: null, jurisdiccion: null, importe: null }
  const detail = sampleBillDetail(sampleBill(1), {
    lineas: [
      { ...line, alicuota: 0 },
      { ...line, jurisdiccion: 'Salta', alicuota: 6.4 },
    ],
    pago_banco: { banco: null, fecha: '2026-06-16', importe: null, descripcion: null },
    extra: { vacio: '', nulo: null, lista: [1], nro_medidor: 0 },
  })
  fakeServer({ [DETAIL]: detail })
  await renderWorkspace({ d })
  await page.getByText('Vencida 3d').click()
  for (const text of ['0 %', 'Salta · 6,4 %', 'Débito bancario conciliado']) {
    await expect.element(page.getByText(text, { exact: true })).toBeVisible()
  }
  expect(
    page
      .getByRole('term')
      .elements()
      .map(({ textContent }) => textContent),
  ).toEqual(['nro medidor'])
  expect(page.getByText(/Marcar pagada|Importe debitado/).elements()).toEqual([])
})

test('amounts keep their currency: in the direct debit, in the calendar, and in figures shown because the chosen currency has no bills', async () => {
  const dollars = sampleBillsData([sampleBill(1, { moneda: 'USD' })], 'USD')
  const pago_banco = { banco: null, fecha: '2026-06-16', importe: 1200.5, descripcion: null }
  fakeServer({
    [LIST]: ({ query }) => (query.has('mes') ? { ...dollars, moneda_activa: 'ARS' } : dollars),
    [DETAIL]: sampleBillDetail(sampleBill(1, { moneda: 'USD' }), { pago_banco }),
  })
  await renderWorkspace({ d: dollars })
  await button('Ver detalle de N-1').click()
  await expect.element(page.getByText(/^Importe debitadoUSD\s1\.200,50$/)).toBeVisible()
  await button('Agenda de vencimientos').click()
  const overdue = () => page.getByText('Vencido', { exact: true }).element().parentElement?.textContent
  await expect.poll(overdue).toMatch(/USD\s1\.200,50/)
  await button('Adelante').click()
  await expect.poll(overdue).toMatch(/\$\s1\.200,50/)
  await expect.element(button(/^Pendiente de pago/)).toMatchTextContent(/USD\s1\.200,50.*abiertas en USD/)
  await expect.element(page.getByText(/^Pagadas: USD\s0,00 \(0\)$/)).toBeVisible()
  await button('Por proveedor').click()
  await expect.element(page.getByRole('row', { name: /^Edesur.*USD\s1\.200,50/ })).toBeVisible()
})

test("a clicked provider and alert filter the bills, the section's month replaces the calendar's, and leaving the calendar shows the period again", async () => {
  const alert = { tipo: 'sin_importe', tono: 'aviso', titulo: 'Sin importe', detalle: '', cantidad: 1 }
  const d = { ...sampleBillsData([sampleBill(1)]), alertas: [alert] }
  const requests = fakeServer({ [LIST]: d })
  const lastQuery = () => Object.fromEntries(requests.at(-1)?.query ?? [])
  const { hand, hidesPeriod } = await renderWorkspace({ d, filtros: { comercio: 'lanus' } })

  await button('Por proveedor').click()
  await page.getByRole('row', { name: /Edesur/ }).click()
  await button('Por sucursal').click()
  await page.getByRole('row', { name: /Sin sucursal/ }).click()
  await button('Agenda de vencimientos').click()
  expect(hidesPeriod()).toBe(true)
  await button('Adelante').click()
  await button(/^Sin importe/).click()
  expect(hidesPeriod()).toBe(true)
  await button('Facturas recibidas').click()
  expect(hidesPeriod()).toBe(false)
  const chosen = { plataforma: 'edesur', comercio: 'lanus', estado: 'sin_importe' }
  await expect.poll(lastQuery).toMatchObject({ ...chosen, mes: '2026-07' })

  hand({ d, filtros: { comercio: 'lanus', mes: '2026-02' } })
  await expect.poll(lastQuery).toMatchObject({ ...chosen, mes: '2026-02' })
  // Only the list shows the status, so it must not shorten the CSV files of the other views.
  await button('Evolución 6m').click()
  await expect.poll(lastQuery).toMatchObject({ ...chosen, estado: 'todas' })
  await button('Facturas recibidas').click()
  // A newer choice in the section's filters replaces the clicked provider.
  hand({ d, filtros: { comercio: 'lanus', mes: '2026-02', plataforma: 'metrogas' } })
  await expect.poll(lastQuery).toMatchObject({ ...chosen, plataforma: 'metrogas' })
  await button('Evolución 6m').click()
  expect(hidesPeriod()).toBe(false)
  await button('Agenda de vencimientos').click()
  expect(hidesPeriod()).toBe(true)
  hand(undefined)
  await expect.poll(hidesPeriod).toBe(false)
})
