/*
 * Tests the whole system pane against a fake server: quotas, global access, usage figures and
 * access requests. The limits tests share a helper that opens a company, and their handlers change
 * the user object, so a refetch shows the effect of a write. The last test feeds incomplete data
 * to check what the cards still show.
 */
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { asRecord } from '#base/values.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { openPane } from '../pane.fixture.tsx'
import { SystemPane } from './SystemPane.tsx'

/**
 * The cast widens `limit`, which would otherwise be typed as a number, so that a user without a
 * quota of their own fits the type.
 */
const EVA = { username: 'eva', name: 'Eva', role: 'member', used: 3, system_admin: false, limit: 50 as number | null }

/**
 * Opens the pane and chooses the company, since its limits are requested only after that. The
 * limits route is a function that returns the `user` object passed in, so tests can change it
 * between requests.
 */
async function openLimits(user: typeof EVA, responses: Parameters<typeof openPane>[2]) {
  const pane = await openPane(<SystemPane />, 'admin', {
    'GET /api/system/organizations': { empresas: [{ id: 7, name: 'Sur' }] },
    'GET /api/system/organizations/7/limits': () => ({
      cuenta: { uso: { ia: { usados: 3, cuota: 100 } } },
      users: [user],
    }),
    ...responses,
  })
  await pane.screen.getByRole('combobox', { name: 'Empresa' }).click()
  await pane.screen.getByRole('option', { name: 'Sur' }).click()
  return pane
}

test('a quota can be zero or empty, invalid numbers are not sent, and the row keeps showing that it was saved', async () => {
  // A copy, because the PUT handler assigns to it and `EVA` is shared with the other test.
  const user = { ...EVA }
  const { screen, button, writes } = await openLimits(user, {
    'PUT /api/system/organizations/7/limits': ({ body }) => Object.assign(user, body),
  })
  await expect.element(screen.getByText('La empresa usó 3 de 100 consultas este mes.')).toBeVisible()
  const quota = screen.getByLabelText('Límite de Eva')
  await expect.element(quota).toHaveValue('50')
  // Both texts can be typed but must not be submitted: Enter has to end in the message about whole
  // numbers, and the final list of writes has no entry for them.
  for (const unreadable of ['1e', '1.000']) {
    await quota.clear()
    await userEvent.type(quota, `${unreadable}{Enter}`)
    await expect.element(screen.getByText('Escribí un número entero', { exact: false })).toBeVisible()
  }
  // Zero and empty are different values: 0 must arrive as 0, and the empty field as null.
  for (const typed of ['0', '']) {
    await quota.fill(typed)
    await button('Guardar cupo').click()
    await expect.element(screen.getByText('Cupo guardado')).toBeVisible()
    // Waits until the first save is over, so the next round doesn't start while the row is busy.
    await expect.element(button('Guardar cupo')).toHaveAttribute('aria-disabled', 'false')
  }
  expect(writes().map(([, body]) => asRecord(body).limit)).toEqual([0, null])
})

test('removing global access asks first and refetches the open rows, and a rejected role change shows why', async () => {
  // One object backs the list of administrators and the company's row, so removing the access
  // changes both on the next fetch.
  const user = { ...EVA, system_admin: true }
  const { screen, button, writes } = await openLimits(user, {
    'GET /api/system/admins': () => ({ administradores: user.system_admin ? [{ ...user, estado: 'other' }] : [] }),
    'PUT /api/system/admins': () => Object.assign(user, { system_admin: false }),
    'PATCH /api/system/organizations/7/users/eva': errorResponse(409, 'Ahora no.'),
  })
  await expect.element(screen.getByText('Administrador global', { exact: true })).toBeVisible()
  await expect.element(screen.getByText('Pendiente', { exact: true })).toBeVisible()
  // The role can't be changed here while the user is a global administrator.
  await expect.element(button('Hacer administrador')).not.toBeInTheDocument()
  await button('Quitar acceso global a Eva').click()
  // The first click only asks; this one confirms, and only then is the PUT sent.
  await button('Quitar acceso global').click()
  // The button exists only after the row has been refetched with `system_admin` false, so this
  // click also proves the refresh.
  await button('Hacer administrador').click()
  await expect.element(screen.getByText('Ahora no.')).toBeVisible()
  // The rejected role change is listed too, as it did reach the server.
  expect(writes().map(([, body]) => body)).toEqual([{ username: 'eva', activo: false }, { role: 'admin' }])
})

test('missing figures show as dashes, and invalid data breaks only its own card', async () => {
  // A null `ms_medio` must show as a dash, 2.5 as "2,5" and 11,600 ms as "12 s". With no calls and
  // no failures, the failure rate must read "0 %".
  const stats = {
    total_llamadas: 0,
    empresas_con_uso: 0,
    herramientas: [{ nombre: 'plan', llamadas: 0, empresas: 1, max_en_una_conversacion: 2, fallas: 0, ms_medio: null }],
    motivos_de_falla: {},
    bloqueo_del_hilo: { calculo_aparte: {}, episodios_recientes: [] },
    costo_por_tipo: [{ tipo: 'consulta', turnos: 4, rondas_medias: 2.5, ms_medio: 11_600, razonamiento_medio: 9 }],
    con_fallas: [],
    rutas_lentas: [],
    sin_uso: [],
    costo_por_actor: [],
    modelos: [],
  }
  // 23:30 on 5 March at -03:00 is 02:30 on 6 March in UTC, and the test expects the 6th.
  const request = { name: 'Olga', company: 'Norte', email: 'o@norte.test', created_at: '2026-03-05T23:30:00-03:00' }
  // Only the 30-day period gets valid figures. Another period gets an empty object, which has to
  // make the usage card fail.
  const { screen } = await openPane(<SystemPane />, 'admin', {
    'GET /api/system/inference': ({ query }) => (query.get('dias') === '30' ? stats : {}),
    'GET /api/system/access-requests': { requests: [request] },
  })
  await expect.element(screen.getByRole('row', { name: 'plan 0 1 2 0 % —' })).toBeVisible()
  await expect.element(screen.getByRole('row', { name: 'consulta 4 2,5 12 s 9' })).toBeVisible()
  await expect.element(screen.getByText('Todas se usaron.')).toBeVisible()
  await screen.getByRole('combobox', { name: 'Período' }).click()
  await screen.getByRole('option', { name: 'Últimos 7 días' }).click()
  await expect.element(screen.getByText('No pudimos cargar el uso.')).toBeVisible()
  // The access request is still shown after the usage card has failed, so the error stays within
  // that card.
  await expect.element(screen.getByText('06/03/2026')).toBeVisible()
})
