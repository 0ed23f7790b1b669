/*
 * Checks the two company cards against a fake server whose state changes during the test. The
 * handlers close over a variable that the write updates and later reads return, so each test can
 * follow a value from the form to the server and back to the screen. The region tests cover a save
 * whose response fails and one that is held open, to look at the card while it is busy.
 */
import { expect, onTestFinished, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { asRecord } from '#base/values.ts'
import { applyRegion } from '#core/applyRegion.ts'
import { currentRegion, REGIONS, regionByCode } from '#locale/regions.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { ANA, openAccountPane } from '../account.fixture.tsx'

test('only a real change can be saved, and "Guardado" stays after the stored values arrive', async () => {
  // Shared by both handlers: the write changes this object, and the next read of `me` returns the
  // new values.
  const me = { ...ANA, personal: false }
  const { screen, button, sent } = await openAccountPane(
    { 'GET /api/auth/me': () => me, 'PUT /api/auth/espacio': () => Object.assign(me, { org: 'Ana', personal: true }) },
    'Empresa y equipo',
  )
  const name = screen.getByRole('textbox')
  // Differs from the stored `Sur` only by a space at the end, which is not a change.
  await name.fill('Sur ')
  await expect.element(button('Guardar')).toBeDisabled()
  // Changes the kind first, so that the blank name in the next step is the only reason left for
  // the button to be disabled.
  await screen.getByLabelText('Para mí').click()
  await name.fill('  ')
  await expect.element(button('Guardar')).toBeDisabled()
  await name.fill(' Ana')
  await button('Guardar').click()
  // The tab takes its new name from the refreshed `me`, so from here on the stored values have
  // arrived.
  await expect.element(screen.getByRole('tab', { name: 'Cuenta y equipo' })).toBeVisible()
  await expect.element(name).toHaveValue('Ana')
  await expect.element(screen.getByText('Guardado')).toBeVisible()
  // The name goes out with its leading space. The field shows `Ana` afterwards because that is
  // what the fake server stored.
  expect(sent()).toEqual([{ nombre: ' Ana', cuenta: 'personal' }])
})

test('a country applies without an error if it was saved but the response failed', async () => {
  // The applied region outlives the test, so it is reset even if an assertion fails.
  onTestFinished(() => applyRegion())
  let region = regionByCode('AR')
  const { screen } = await openAccountPane(
    {
      'GET /api/auth/region': () => ({ actual: region, paises: REGIONS }),
      'PUT /api/auth/region': () => {
        // Stores the new country before it answers with an error, as when a save works but its
        // response is lost.
        region = regionByCode('CL')
        return errorResponse(500)()
      },
    },
    'Empresa y equipo',
  )
  await screen.getByRole('combobox', { name: 'País' }).click()
  await screen.getByRole('option', { name: 'Chile' }).click()
  // The failed response carries no region, so this text can come only from the refetch.
  await expect.element(screen.getByText(/^Moneda: CLP/)).toBeVisible()
  await expect.element(screen.getByRole('combobox', { name: 'País' })).toBeEnabled()
  expect(screen.getByRole('alert').elements()).toEqual([])
})

test('another country changes the formats and refetches everything on screen', async () => {
  onTestFinished(() => applyRegion())
  let region = regionByCode('AR')
  // Keeps the save pending until the test has checked the busy state.
  const saving = Promise.withResolvers<void>()
  const { screen, requests } = await openAccountPane(
    {
      'GET /api/auth/me': () => ({ ...ANA, region }),
      'GET /api/auth/region': () => ({ actual: region, paises: REGIONS }),
      'PUT /api/auth/region': async ({ body }) => {
        await saving.promise
        region = regionByCode(String(asRecord(body).pais))
        return { actual: region }
      },
    },
    'Empresa y equipo',
  )
  const country = screen.getByRole('combobox', { name: 'País' })
  await country.click()
  await screen.getByRole('option', { name: 'México' }).click()
  await expect.element(country).toHaveAttribute('aria-disabled', 'true')
  // The select keeps the focus while busy, so Enter does reach it, but the list must stay closed.
  await userEvent.keyboard('{Enter}')
  await expect.element(country).toHaveAttribute('aria-expanded', 'false')
  saving.resolve()
  // The zone's underscore is shown as a space: `America/Mexico_City` becomes `America/Mexico
  // City`.
  await expect.element(screen.getByText('Moneda: MXN · Zona horaria: America/Mexico City')).toBeVisible()
  expect(currentRegion().codigo).toBe('MX')
  await expect.element(country).toHaveFocus()
  // One request from opening the tab and one from the invalidation. It is polled because the save
  // does not wait for the refetches.
  await expect.poll(() => requests.filter(({ path }) => path === '/api/auth/users').length).toBe(2)
})
