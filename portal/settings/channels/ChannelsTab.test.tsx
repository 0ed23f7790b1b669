/*
 * Tests the channels pane as members and administrators use it, from the page down to the requests
 * it sends. `openPane` renders the tab for a role against a fake server, and each test overrides
 * the answers that matter to it. Several tests change those answers halfway, to play a colleague
 * who edits or deletes the same record or a server that fails between two steps. The recorded
 * writes then show what the pane really sent.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { asRecord } from '#base/values.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { openPane } from '../pane.fixture.tsx'
import { ChannelsTab } from './ChannelsTab.tsx'

/**
 * Its name is also the one that a new Slack channel starts with, which is what makes the name
 * clash in the test of the add form.
 */
const SLACK = {
  id: 1,
  tipo: 'slack',
  nombre: 'Slack',
  activo: true,
  config: {},
  eventos: [],
  hora_resumen: 8,
  cargado: { webhook: true },
}
const report = (id: number) => ({
  id,
  nombre: `Informe ${id}`,
  frecuencia: 'diaria',
  hora: 8,
  periodo: 'ayer',
  canales: ['Slack'],
  activo: true,
})
/**
 * Two reports, so that a test can check that sending one leaves the other's row alone.
 */
const OVERVIEW = { canales: [SLACK], informes: [report(1), report(2)], historial: [], eventos: {} }
const SERVER = {
  'GET /api/channels': OVERVIEW,
  'GET /api/auth/users': [],
  'GET /api/whatsapp/me': { vinculado: false, telefono: '5491155550100' },
}
/**
 * A locator searches the page anew at each use, so the tests can share it.
 */
const alert = page.getByRole('alert')

test('a member sees the WhatsApp card, and the channels are never requested', async () => {
  const { screen, requests } = await openPane(<ChannelsTab />, 'member', SERVER)
  await expect
    .element(page.getByRole('link', { name: '+5491155550100' }))
    .toHaveAttribute('href', 'https://wa.me/5491155550100')
  // Until the session has loaded, the role is unknown and no channels would be requested for an
  // administrator either. The check for a missing request means something only after this.
  await expect.poll(() => screen.cache.getQueryData(['me'])).toBeDefined()
  await expect.element(page.getByText('Sin conectar')).toBeVisible()
  expect(requests.map(({ path }) => path)).not.toContain('/api/channels')
})

test('a failed test shows as the last delivery and refetches the pane, and a test with an empty error counts as successful', async () => {
  // Taken in order, one for each click. `apiClient` throws for both, and `sendTestMessage` has to
  // tell them apart by `ok`.
  const responses = [
    { ok: false, error: 'channel_not_found' },
    { ok: true, error: null },
  ]
  const { button, requests } = await openPane(<ChannelsTab />, 'admin', {
    ...SERVER,
    'POST /api/channels/1/test': () => responses.shift(),
  })
  await button('Enviar una prueba').click()
  await expect.element(page.getByText('Último envío con error: channel_not_found')).toBeVisible()
  // One request from opening the pane and one after the test, although the test failed.
  await expect.poll(() => requests.filter(({ path }) => path === '/api/channels').length).toBe(2)
  await button('Enviar una prueba').click()
  await expect.element(page.getByText(/^Último envío bien/)).toBeVisible()
})

test('a name already in use is not sent, an error keeps the form, and cancelling asks first', async () => {
  // Refuses every save, so the form has to stay open with its values after the request.
  const { button, writes } = await openPane(<ChannelsTab />, 'admin', {
    ...SERVER,
    'POST /api/channels': errorResponse(400, 'Slack no acepta esa dirección.'),
  })
  const name = page.getByRole('textbox', { name: /^Nombre/ })
  const address = page.getByLabelText(/^Webhook entrante/)
  await button('Slack').click()
  await address.fill('https://hooks.example/T1')
  await button('Guardar').click()
  // This message comes from the form's own check, before any request.
  await expect.element(alert).toMatchTextContent(/Ya hay un canal con ese nombre/)
  await expect.element(name).toHaveFocus()
  await name.fill('Compras')
  await button('Agregar persona').click()
  await expect.element(page.getByPlaceholder('U0123ABC')).toHaveFocus()
  await button('Guardar').click()
  await expect.element(alert).toHaveTextContent('Slack no acepta esa dirección.')
  // The arrays must agree in length, so this also proves that the first save, with the name in
  // use, sent nothing.
  expect(writes()).toMatchObject([
    [
      '/api/channels',
      { nombre: 'Compras', webhook: 'https://hooks.example/T1', eventos: ['cobros', 'conexiones', 'resumen'] },
    ],
  ])
  await expect.element(address).toHaveValue('https://hooks.example/T1')
  // The form holds typed values, so cancelling leads to a question first. Discarding them brings
  // the picker back.
  await button('Cancelar').click()
  await button('Descartar cambios').click()
  await expect.element(button('Slack')).toBeVisible()
})

test('a recipient that a colleague removed while the form was open is not added again', async () => {
  const mail = (...para: string[]) => ({
    ...SLACK,
    tipo: 'email',
    nombre: 'Estudio',
    config: { para, host: 'smtp.test', de: 'avisos@sur.test' },
  })
  // The handler below reads this variable at each request, so assigning to it later acts as a
  // colleague's edit.
  let channel = mail('ana@sur.test', 'leo@sur.test')
  const { button, writes } = await openPane(<ChannelsTab />, 'admin', {
    ...SERVER,
    'GET /api/channels': () => ({ ...OVERVIEW, canales: [channel] }),
    'POST /api/channels': {},
  })
  await button('Editar').click()
  await page.getByLabelText(/^Destinatarios/).fill('ana@sur.test, leo@sur.test, eva@sur.test')
  channel = mail('ana@sur.test')
  await button('Guardar').click()
  // The form opened with ana and leo, the user added eva, and leo was removed on the server.
  // Saving gives ana and eva: the user's own change applied to the newest list, not the text of
  // the field as it stands.
  await expect.poll(() => asRecord(asRecord(writes()[0]?.[1]).config).para).toEqual(['ana@sur.test', 'eva@sur.test'])
})

test('if a colleague deletes a channel while its form is open, the form says so and saves a new one', async () => {
  // A copy, because the test empties `canales` and the other tests share `OVERVIEW`.
  const overview = structuredClone(OVERVIEW)
  // An `id` in the body means an update of the deleted channel, which fails with 404. Without one,
  // the request creates a channel.
  const { button, writes } = await openPane(<ChannelsTab />, 'admin', {
    ...SERVER,
    'GET /api/channels': () => overview,
    'POST /api/channels': ({ body }) => (asRecord(body).id ? errorResponse(404, 'No existe el canal.')() : { id: 2 }),
  })
  const name = page.getByRole('textbox', { name: /^Nombre/ })
  await button('Editar').click()
  await name.fill('Compras')
  overview.canales = []
  await button('Guardar').click()
  await expect.element(page.getByText('No existe el canal.')).toBeVisible()
  await expect.element(page.getByText(/^Otra persona lo eliminó/)).toBeVisible()
  await expect.element(name).toHaveValue('Compras')
  await button('Guardar').click()
  await expect.element(name).not.toBeInTheDocument()
  // The first save still tries to update channel 1. After the 404 the form drops the id and
  // creates a new channel with the same values.
  expect(writes().map(([, body]) => asRecord(body).id)).toEqual([1, undefined])
})

test('one report is sent at a time, and an error shows in its own row', async () => {
  // Keeps the first report in progress until the test resolves it.
  const run = Promise.withResolvers<Response>()
  const { button } = await openPane(<ChannelsTab />, 'admin', {
    ...SERVER,
    'POST /api/reports/1/run': () => run.promise,
  })
  await button('Enviar ahora').first().click()
  await expect.element(button('Enviando…')).toBeVisible()
  // The first button now has another label, so this name matches only the second report's button.
  await expect.element(button('Enviar ahora')).toHaveAttribute('aria-disabled', 'true')
  run.resolve(errorResponse(409, 'La sección ya no existe.')())
  await expect
    .element(
      page
        .getByRole('listitem')
        .filter({ hasText: /Informe 1/ })
        .getByRole('alert'),
    )
    .toHaveTextContent('La sección ya no existe.')
  // Both buttons have the same label again, hence the index.
  await expect.element(button('Enviar ahora').nth(1)).toHaveAttribute('aria-disabled', 'false')
})

test('if the groups fail to load after a tick, a second tick keeps the first', async () => {
  const groups = (...enabled: string[]) => ({
    grupos: ['a', 'b'].map((id) => ({ id, nombre: id, activo: enabled.includes(id) })),
  })
  // The answers to successive reads: nothing ticked twice, then the failure that raises the alert,
  // then the list after the first tick and after both.
  const lists = [groups(), groups(), errorResponse(500)(), groups('a'), groups('a', 'b')]
  const { writes } = await openPane(<ChannelsTab />, 'member', {
    'GET /api/whatsapp/me': { vinculado: true, estado: 'connected' },
    'GET /api/whatsapp/groups': () => lists.shift(),
    'PUT /api/whatsapp/groups': {},
  })
  const [first, second] = [page.getByRole('checkbox').nth(0), page.getByRole('checkbox').nth(1)]
  await first.click()
  await expect.element(alert).toHaveTextContent('No pudimos comprobar WhatsApp. Volvé a intentar.')
  await second.click()
  await expect.element(first).toBeChecked()
  await expect.element(second).toBeChecked()
  // A write carries the whole list of ticked groups. If the second had started from the last list
  // loaded before the failure, it would have sent only `b` and unticked `a`.
  expect(writes().map(([, body]) => body)).toEqual([{ grupos: ['a'] }, { grupos: ['a', 'b'] }])
})
