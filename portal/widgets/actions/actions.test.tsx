/*
 * Exercises the widget menu, its dialogs and the record drawer in a real browser against a fake
 * server. Most tests render a whole `WidgetCard` and work through visible texts and roles, then
 * compare the recorded requests with the expected bodies. The replies are set per test, so
 * failures and slow answers can be placed exactly where a rule has to hold. Texts and numbers are
 * expected in Spanish, with a decimal comma.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import { meQuery } from '#core/session.ts'
import { errorResponse, fakeServer, type RecordedRequest } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { WidgetCard, type WidgetCardProps } from '../WidgetCard.tsx'
import { sampleDays, samplePoints, sampleTable, sampleWidget } from '../widgets.fixture.ts'
import { ReportScheduleDialog } from './ReportScheduleDialog.tsx'

type Responses = Parameters<typeof fakeServer>[0]

/**
 * The exact match keeps a short name from also finding buttons whose longer name contains it.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * Accepts part of a text and takes the first match, because a message may be split into sentences
 * or occur more than once.
 */
const expectVisible = (text: string | RegExp) =>
  expect.element(page.getByText(text, { exact: false }).first()).toBeVisible()
const entries = () =>
  page
    .getByRole('menuitem')
    .elements()
    .map(({ textContent }) => textContent)
/**
 * Leaves out the GET requests that load data, so a comparison of the whole list also proves that
 * nothing was written twice.
 */
const sentBodies = (requests: RecordedRequest[]) =>
  requests.filter(({ method }) => method !== 'GET').map(({ body }) => body)

/**
 * The widget's own `datos` answer the data request. `responses` is spread last, so a test can
 * replace that answer or add others. The three cards given by `count` make both directions of
 * moving possible.
 */
async function showInSection(widget: WidgetRecord, responses: Responses = {}, props: Partial<WidgetCardProps> = {}) {
  const requests = fakeServer({ 'GET /api/widgets/w1/data': widget.datos ?? {}, ...responses })
  const { cache } = await renderScreen(<WidgetCard w={widget} count={3} sectionTitle="Sección" {...props} />)
  return { requests, cache }
}
async function choose(entry: string) {
  await button('Opciones del widget').click()
  await page.getByRole('menuitem', { name: entry }).click()
}
async function select(name: string, option: string) {
  await page.getByRole('combobox', { name }).click()
  await page.getByRole('option', { name: option, exact: true }).click()
}

/**
 * The threshold of 12.5 with `bajo` as the worse side leads to the suggestion "less than 12,5",
 * which the alert test relies on.
 */
const KPI = sampleWidget('kpi', 'Ventas', { valor: 20 }, { umbral: { peor: 'bajo', alerta: 12.5 } })
const BARS = sampleWidget('barras', 'Ventas', { puntos: samplePoints(['Quilmes'], [5]) }, { agrupar: 'comercio' })
const TABLE = sampleWidget('tabla', 'Facturas', sampleTable(2))
/**
 * Only index 0 is active, so "Pausado" is a channel that must not be offered.
 */
const CHANNELS = {
  canales: ['Gerencia', 'Pausado'].map((nombre, index) => ({ id: nombre, nombre, activo: !index })),
  informes: [],
  historial: [],
}

// The rows cover a KPI at the first position, a table at the last one, and a table that has an
// `origen` and six columns. The last one loses the send item and is offered all three widths,
// since its current span equals none of them.
test.each([
  [KPI, 'Avisame cuando…|Angosto|Ancho completo|Mover después|Quitar'],
  [{ ...TABLE, posicion: 2 }, 'Enviar estas filas a…|Angosto|Ancho completo|Mover antes|Quitar'],
  [
    { ...TABLE, fuente: { origen: 'impuestos', distribucion: { columnas: 6 } } },
    'Angosto|Mediano|Ancho completo|Mover después|Quitar',
  ],
])('the menu has only items that suit the widget: %#', async (widget, offered) => {
  await showInSection(widget)
  await button('Opciones del widget').click()
  await expect.poll(entries).toEqual(offered.split('|'))
})

test('a failed change shows on the card, and users who may not edit sections get only the data items of the menu', async () => {
  // The comparison value supplies the second amount in the table row that is checked at the end.
  const datos = { ...BARS.datos, comparacion: { valores: [4] } }
  const { requests, cache } = await showInSection(
    { ...BARS, datos },
    { 'PATCH /api/widgets/w1': errorResponse(409, 'Ya no está.') },
  )
  await choose('Mover después')
  await expectVisible('Ya no está.')
  // The widget starts at position 0, so moving it after sends 1 and no other field.
  expect(sentBodies(requests)).toEqual([{ posicion: 1 }])

  // Replaces the session in the cache, which takes the permission away without rendering the card
  // anew.
  cache.setQueryData(meQuery.queryKey, { acceso: { permisos: [] } } as never)
  await button('Opciones del widget').click()
  // Neither layout items nor a removal item may remain.
  await expect.poll(entries).toEqual(['Actualizar datos', 'Descargar datos', 'Ampliar gráfico', 'Ver como tabla'])
  await page.getByRole('menuitem', { name: 'Ver como tabla' }).click()
  await expect.element(page.getByRole('row', { name: /^Quilmes\s\$\s5,00\s\$\s4,00$/ })).toBeVisible()
})

test("a point's records are requested with its filters, and stay open if the section lacks the chosen filter", async () => {
  // The first click meets a section without the filter, later ones a section that has it.
  const onFilter = vi.fn().mockReturnValueOnce(false).mockReturnValue(true)
  // Contains all the optional parts, so the notice and the second table must both appear.
  const detail = { ...sampleTable(3), aviso: 'Falta un importe.', operaciones: sampleTable(1) }
  // The filter button is hidden on small screens, so the window has to be wide enough.
  await page.viewport(1000, 800)
  const responses = { 'GET /api/widgets/w1/detalle': detail }
  const { requests } = await showInSection(BARS, responses, { filtros: { periodo: '7d' }, onFilter })
  await page.getByRole('button', { name: /Quilmes/ }).click()
  await expectVisible('Falta un importe.')
  await expectVisible('Operaciones que componen estos cobros')
  // The section's filter and the point's `ref` must both reach the server.
  expect(String(requests.find(({ path }) => path.endsWith('detalle'))?.query)).toBe('periodo=7d&ref=Quilmes')

  // `onFilter` returns false here, so the drawer has to stay. The same click closes it the second
  // time.
  await button('Filtrar la sección por Quilmes').click()
  await expect.element(page.getByRole('dialog')).toBeVisible()
  await button('Filtrar la sección por Quilmes').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(onFilter).toHaveBeenLastCalledWith('comercio', 'Quilmes')
})

test('the records of a whole chart bear its name, not that of the clicked bar', async () => {
  // "Otros" is written by hand without a `ref`, so its records are those of the whole chart.
  const puntos = [...samplePoints(['Quilmes'], [5]), { clave: 'Otros', valor: 2 }]
  await showInSection(sampleWidget('barras', 'Ventas', { puntos }), { 'GET /api/widgets/w1/detalle': sampleTable(3) })
  await page.getByRole('button', { name: /Otros/ }).click()
  await expect.element(page.getByRole('dialog', { name: 'Ventas' })).toBeVisible()
})

test('the keyboard opens a day of a chart, and focus returns to that chart', async () => {
  const widget = sampleWidget('linea', 'Ventas', { puntos: samplePoints(sampleDays(3), [1, 2, 3]) }, { agrupar: 'dia' })
  // The request fails on purpose: the drawer must open and give the focus back even when it has
  // only an error to show.
  await showInSection(widget, { 'GET /api/widgets/w1/detalle': errorResponse(500, 'Se cayó.') })
  const chart = page.getByRole('application').first()
  await expect.element(chart).toBeVisible()
  const drawing = chart.element()
  drawing.focus()
  // Waits until the chart has reacted to the focus, because Enter needs a current day to open.
  await expectVisible('02/07/2025')
  // Send the key to the chart itself: a real key press that arrives late would go to the drawer.
  await expect
    .poll(() => {
      drawing.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
      return page.getByRole('dialog').query()
    })
    .toBeTruthy()
  await expectVisible('Se cayó.')
  await userEvent.keyboard('{Escape}')
  // Compares with the very element that had the focus before, so a chart that was mounted anew
  // would fail.
  await expect.poll(() => document.activeElement).toBe(drawing)
})

test('an alert is sent only once, and needs no list of channels', async () => {
  // The channel list is refused while alerts are accepted, which shows that an empty choice is
  // enough to create one.
  const { requests } = await showInSection(KPI, {
    'GET /api/channels': errorResponse(403, 'No tenés permiso.'),
    'POST /api/alerts': { llega_a: ['Gerencia'], hoy: { ya_se_cumple: true } },
  })
  await choose('Avisame cuando…')
  await expectVisible('No tenés permiso.')
  await expectVisible('Sin elegir: todos')
  const value = page.getByRole('textbox', { name: 'Valor' })
  await expect.element(value).toHaveValue('12,5')
  // The click selects the suggested "12,5", so typing 70 has to replace it and not extend it.
  await value.click()
  await userEvent.keyboard('70')
  await expect.element(value).toHaveValue('70')
  // Two decimal commas make no number. The refused text must not cause a request, which the final
  // comparison of the bodies confirms.
  await value.fill('1,2,3')
  await button('Crear aviso').click()
  await expectVisible('Escribí un número')
  await value.fill('1.234,5')
  // The second Enter comes right after the first. It must neither send another alert nor press a
  // button that closes the dialog.
  await userEvent.keyboard('{Enter}{Enter}')
  await expectVisible('Listo: te avisamos por Gerencia. Hoy ya se cumple')
  await expect.element(button('Crear aviso')).not.toBeInTheDocument()
  // The submit button is gone by now, so the focus has to be on the dialog itself.
  await expect.element(page.getByRole('dialog')).toHaveFocus()
  // The typed "1.234,5" arrives as the number 1234.5, while the name keeps the local format.
  const condicion = { widget: 'w1', cuando: 'menor', valor: 1234.5 }
  expect(sentBodies(requests)).toEqual([{ nombre: 'Ventas: menos de 1.234,5', condicion, canales: [] }])
})

test('a report needs a channel, and changing the frequency resets its day', async () => {
  // Only the first request fails, so the form has to remain usable for a second attempt.
  const post = vi.fn().mockImplementationOnce(errorResponse(409, 'Se cayó.'))
  const requests = fakeServer({ 'GET /api/channels': CHANNELS, 'POST /api/reports': post })
  await renderScreen(<ReportScheduleDialog sectionId="s1" titulo="Ventas" onClose={() => {}} />)
  // Submitted without a channel, this must show the error and send nothing; only two bodies are
  // expected at the end.
  await button('Programar').click()
  await expectVisible('Elegí al menos un canal')
  await button('Gerencia').click()
  await expect.element(button('Pausado')).not.toBeInTheDocument()
  await select('Frecuencia', 'Todos los meses')
  // Day 20 does not exist in a week. Returning to the weekly plan must therefore send day 1.
  await select('Día', 'El 20')
  await select('Frecuencia', 'Todas las semanas')
  await button('Programar').click()
  await expectVisible('Se cayó.')
  // The plan survives the failure, so only the frequency is changed before the second attempt.
  await select('Frecuencia', 'Todos los días')
  await button('Programar').click()
  await expectVisible('Listo: la vas a recibir por Gerencia.')
  const report = { nombre: 'Ventas', seccion: 's1', archivo: 'pdf', hora: 8, canales: ['Gerencia'] }
  // The weekly body has the reset day, and the daily one has no day at all.
  expect(sentBodies(requests)).toEqual([
    { ...report, frecuencia: 'semanal', dia: 1 },
    { ...report, frecuencia: 'diaria' },
  ])
})

test('rows are sent only after a dry run for that destination, and a failed sending needs a new dry run', async () => {
  // Each promise holds back a reply until the test has looked at the dialog in its busy state.
  const [first, real] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()]
  // One reason more than the dialog shows, so the limit of three is put to the test.
  const detalle = [1, 2, 3, 4].map((index) => ({ documento: `F-${index}`, detalle: 'Sin CUIT', estado: 'error' }))
  // Dry runs succeed for both destinations, but real sending is enabled only for "Central". A
  // confirmed request fails, though only after `real` is resolved.
  async function send({ body }: RecordedRequest) {
    const { destino, confirmar } = body as { destino: string; confirmar: boolean }
    await (confirmar ? real : first).promise
    if (confirmar) return errorResponse(500)()
    return { simulado: true, listos: 4, errores: 4, detalle, envio_real_habilitado: destino === 'Central' }
  }
  const responses = {
    'GET /api/destinations': ['Pruebas', 'Central'].map((nombre) => ({ id: nombre, nombre })),
    'POST /api/widgets/w1/enviar': send,
    'POST /api/outputs': { envio_real_habilitado: true },
  }
  const { requests } = await showInSection(TABLE, responses, { filtros: { periodo: '7d' } })
  await choose('Enviar estas filas a…')
  await button('Ver qué saldría').click()
  // The destination is locked during the dry run, so the result cannot end up under another one.
  await expect.element(page.getByRole('combobox', { name: 'Destino' })).toBeDisabled()
  first.resolve()
  await expectVisible('todavía no está habilitado')
  await expectVisible('se mandan todas las filas nuevas')
  expect(page.getByText(/Sin CUIT/).elements()).toHaveLength(3)

  await select('Destino', 'Central')
  // The counts belong to the previous destination and must disappear with it. A new dry run is
  // then needed before sending.
  await expect.element(page.getByText(/listas para enviar/)).not.toBeInTheDocument()
  await button('Ver qué saldría').click()
  // Creating the output must leave the dry run's result in place, because the next step sends from
  // it.
  await button('Mandar solo lo nuevo que entre').click()
  await expectVisible('se va a mandar sola después de cada carga.')
  await button('Enviar ahora (4)').click()
  // While rows are being sent, neither the button nor Escape may close the dialog. The error that
  // is expected next would otherwise have no place to appear.
  await expect.element(button('Cerrar').last()).toHaveAttribute('aria-disabled', 'true')
  await userEvent.keyboard('{Escape}')
  real.resolve()
  await expectVisible('Aun así, puede')
  // The failed sending has used up the earlier result, so the button offers a check again and not
  // a second sending.
  await expect.element(button('Ver qué saldría')).toBeVisible()
  // Two dry runs were sent earlier, so only the last two bodies are compared. The output carries
  // no section filters, whereas the sending does.
  expect(sentBodies(requests).slice(-2)).toEqual([
    { nombre: 'Facturas a Central', destino: 'Central', filtro: { widget: 'w1' } },
    { destino: 'Central', filtros: { periodo: '7d' }, confirmar: true },
  ])
  await select('Destino', 'Pruebas')
  await button('Ver qué saldría').click()
  await expectVisible('todavía no está habilitado')
  // The output was created for "Central". For "Pruebas" neither its message nor another offer may
  // appear, even though a new result exists.
  expect(page.getByText(/se va a mandar sola|Mandar solo/).query()).toBeNull()
})

test('destinations that fail to load do not show as "none"', async () => {
  await showInSection(TABLE, { 'GET /api/destinations': errorResponse(500, 'Se cayó.') })
  await choose('Enviar estas filas a…')
  await expectVisible('Se cayó.')
  // An empty list and a failed request are different cases: only the first one may say that there
  // are no destinations.
  await expect.element(page.getByText(/No hay destinos/)).not.toBeInTheDocument()
})
