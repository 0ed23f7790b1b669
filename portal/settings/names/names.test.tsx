/*
 * Drives the names pane against a fake server and checks which saves arrive and what the inputs
 * show afterwards. `open` builds two records that the GET handler returns and a successful PUT
 * overwrites, so a refetch after a save sees the new names. A test can pass `hold` to delay or
 * fail a save, or change `store` directly to play a second writer.
 */
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { asRecord } from '#base/values.ts'
import type { StoreAlias } from '#core/api/knowledge.ts'
import type { UserAccess } from '#core/api/sessionRecords.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { NamesTab } from './NamesTab.tsx'

/** `hold` may delay a save or provide its response. */
async function open(hold?: () => unknown, acceso?: UserAccess) {
  const store: StoreAlias = { tipo: 'comercio', valor: '1', nombre: 'Norte', grupo: 'Locales', registros: 3 }
  // Both names are null here, which the pane shows as empty inputs.
  const terminal: StoreAlias = { tipo: 'terminal', valor: '2', nombre: null, grupo: null, registros: 1 }
  // A body with `valor` '1' is merged into `store`, and another body into `terminal`. If `hold`
  // resolves to a value, that value is the response and the body is not stored.
  const requests = fakeServer({
    'GET /api/auth/me': { username: 'ana', acceso },
    'GET /api/aliases': () => ({ comercios: [store], cuentas: [], terminales: [terminal] }),
    'PUT /api/aliases': async ({ body }) =>
      (await hold?.()) ?? Object.assign(asRecord(body).valor === '1' ? store : terminal, body),
  })
  const screen = await renderScreen(<NamesTab />)
  return {
    screen,
    store,
    box: (name: string) => screen.getByRole('textbox', { name }),
    // Keeps only the values of each body, so the expected arrays follow the key order of the
    // request: `tipo`, `valor`, `nombre`, `grupo`.
    sent: () => requests.filter(({ method }) => method === 'PUT').map(({ body }) => Object.values(asRecord(body))),
  }
}

// The first save carries 'Sur' with the stored 'Locales', because 'Zo' was typed after it started.
// When the tick goes away, 'Sur' is dropped from the typed texts, but 'Zo' differs from the saved
// 'Locales' and stays. Typing 'na' then completes it to 'Zona'.
test("a half-typed group is kept when the row's new name is saved and no longer matches the search", async () => {
  const { screen, box, sent } = await open()
  await screen.getByRole('searchbox').fill('norte')
  await expect.element(box('Nombre de 2')).not.toBeInTheDocument()
  await box('Nombre de 1').fill('Sur')
  await userEvent.keyboard('{Tab}Zo')
  await expect.element(screen.getByRole('img', { name: 'Guardado' })).toBeVisible()
  await expect.element(screen.getByRole('img', { name: 'Guardado' })).not.toBeInTheDocument()
  await userEvent.keyboard('na{Enter}')
  await expect.poll(sent).toEqual([
    ['comercio', '1', 'Sur', 'Locales'],
    ['comercio', '1', 'Sur', 'Zona'],
  ])
})

test('saves of a row run one after the other; Enter saves, Escape undoes, and an unchanged row is not sent', async () => {
  const slow = Promise.withResolvers<void>()
  const { box, sent } = await open(() => slow.promise)
  await box('Nombre de 1').fill('')
  await userEvent.keyboard('{Tab}{Backspace}{Enter}')
  await expect.element(box('Grupo de 1')).not.toHaveFocus()
  await box('Grupo de 2').fill('Mal')
  await userEvent.keyboard('{Escape}{Enter}')
  // The second save of row 1 still waits for the held one, and row 2 is back at its stored texts,
  // so one request has gone out.
  expect(sent()).toEqual([['comercio', '1', '', 'Locales']])
  slow.resolve()
  // An emptied group is sent as null, but an emptied name stays an empty string.
  await expect.poll(() => sent().slice(1)).toEqual([['comercio', '1', '', null]])
})

test('a name that was stored although the response failed counts as saved', async () => {
  // The record changes before the 500 is returned, so the server already has 'Sur' when the client
  // sees the failure.
  const { screen, box, store } = await open(() => {
    store.nombre = 'Sur'
    return errorResponse(500)()
  })
  await box('Nombre de 1').fill('Sur')
  await userEvent.keyboard('{Enter}')
  await expect.element(screen.getByRole('img', { name: 'Guardado' })).toBeVisible()
})

test('a rejected name stays with its error, while inputs that nobody edits follow the server', async () => {
  const { screen, box, store } = await open(errorResponse(403, 'Sin permiso.'))
  await box('Nombre de 1').fill('Sur')
  // Changed after the pane has loaded, so the new group can reach the input only through the
  // refetch that also follows a failed save.
  store.grupo = 'De otro'
  await userEvent.keyboard('{Enter}')
  await expect.element(screen.getByRole('alert')).toHaveTextContent('No se guardó: Sin permiso.')
  await expect.element(box('Grupo de 1')).toHaveValue('De otro')
  await expect.element(box('Nombre de 1')).toHaveValue('Sur')
})

test('a user who may not edit names can read them, but has no inputs', async () => {
  const { screen } = await open(undefined, { permisos: ['editar_datos'] })
  await expect.element(screen.getByText('Norte')).toBeVisible()
  await expect.element(screen.getByText(/^Estos son los nombres/)).toBeVisible()
  await expect.element(screen.getByRole('textbox')).not.toBeInTheDocument()
})
