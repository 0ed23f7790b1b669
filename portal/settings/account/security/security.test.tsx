/*
 * Runs the account pane in a real browser against fake server routes and checks what the user sees
 * when requests fail or leave the result in doubt. It covers changing the password, leaving with
 * unsaved text, two-step verification and signing out devices. Several routes change their own
 * data and then answer with an error, which imitates a change that was made although its response
 * was lost. Each test passes its own routes to `openAccountPane`, so handlers and their state are
 * not shared between tests.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { closeFormsAfterConfirmation } from '#kit/fields/useLeaveCheck.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { openAccountPane } from '../account.fixture.tsx'

/**
 * The answer that opens the setup form. Tests that enable two-step spread it into their routes.
 */
const SETUP = { 'POST /api/auth/2fa/setup': { qr: 'data:image/png;base64,', secret: 'ABC' } }

test('different new passwords are not sent, an error keeps the typed text, and a change clears it', async () => {
  // The first request is refused, the second ends in doubt, and later ones fall through to the
  // bare `vi.fn()`, which returns undefined and stands for success here.
  const change = vi
    .fn()
    .mockImplementationOnce(errorResponse(400, 'No es la actual.'))
    .mockImplementationOnce(errorResponse(502))
  const { screen, button, sent } = await openAccountPane({ 'POST /api/auth/password': change })
  const repeated = screen.getByLabelText('Repetir contraseña nueva')
  await screen.getByLabelText('Contraseña actual').fill('vieja')
  await screen.getByLabelText('Contraseña nueva').fill('clave-nueva')
  for (const [text, answer] of [
    ['clave-nuevo', 'Las contraseñas nuevas no coinciden.'],
    ['clave-nueva', 'No es la actual.'],
  ] as const) {
    // Only the repeated password changes between the rounds. The first round is stopped by the
    // mismatch, so the 400 answer is used up by the second.
    await repeated.fill(text)
    await button('Guardar contraseña').click()
    await expect.element(screen.getByRole('alert')).toHaveTextContent(answer)
  }
  // This click gets the 502. The password may have been changed by then, so the message has to say
  // so instead of reporting a plain failure.
  await button('Guardar contraseña').click()
  await expect.element(screen.getByRole('alert')).toMatchTextContent('Puede que tu contraseña ya haya cambiado')
  await button('Guardar contraseña').click()
  await expect.element(screen.getByText(/^Contraseña actualizada/)).toBeVisible()
  await expect.element(repeated).toHaveValue('')
  // Four clicks came after the mismatch was possible to see or fix, but the mismatched one sent
  // nothing: the three requests are those answered with 400, 502 and success.
  expect(sent()).toEqual(Array(3).fill({ current: 'vieja', next: 'clave-nueva' }))
})

test('leaving asks for confirmation if a new password or company name was typed', async () => {
  const { screen, button } = await openAccountPane({})
  const close = vi.fn()
  // A password manager may fill in this field, so it does not count as a change.
  await screen.getByLabelText('Contraseña actual').fill('vieja')
  // With only the current password filled in, `close` must run without a question.
  await closeFormsAfterConfirmation('settings', close)
  expect(close).toHaveBeenCalledOnce()
  await screen.getByLabelText('Contraseña nueva').fill('clave-nueva')
  await screen.getByRole('tab', { name: /Empresa/ }).click()
  await button('Descartar cambios').click()
  await screen.getByLabelText('Nombre de la empresa').fill('Norte')
  // Not awaited, because the test leaves the question open and only checks that it appears.
  void closeFormsAfterConfirmation('settings', close)
  await expect.element(button('Descartar cambios')).toBeVisible()
})

test('recovery codes stay if the status fails to load, which never counts as "off"', async () => {
  // The first load says "off". Every later one fails, including the reload after enabling.
  const status = vi.fn(errorResponse(500, 'Sin estado.')).mockReturnValueOnce(Response.json({ enabled: false }))
  const { screen, button } = await openAccountPane({
    ...SETUP,
    'GET /api/auth/2fa': status,
    'POST /api/auth/2fa/enable': { recovery_codes: ['aaaaa-bbbbb'] },
  })
  await button('Activar').click()
  await screen.getByLabelText(/Código de 6/).fill('123456')
  await button('Confirmar y activar').click()
  await expect.element(screen.getByText('Sin estado.')).toBeVisible()
  // A button for turning two-step on would present the unknown status as "off".
  await expect.element(button('Activar')).not.toBeInTheDocument()
  await expect.element(screen.getByRole('region', { name: 'Códigos de recuperación' })).toHaveFocus()
})

test('if two-step was enabled but the response failed, it shows as on, with the error and a way to get new codes', async () => {
  let enabled = false
  const { screen, button } = await openAccountPane({
    ...SETUP,
    'GET /api/auth/2fa': () => ({ enabled, recovery_left: 8 }),
    'POST /api/auth/2fa/enable': () => {
      // Set before the error is returned, so the next status request already reports two-step as
      // on.
      enabled = true
      return errorResponse(500)()
    },
  })
  await button('Activar').click()
  await screen.getByLabelText(/Código de 6/).fill('123456')
  await button('Confirmar y activar').click()
  // This button exists only in the enabled view, so seeing it proves that the setup form has
  // closed.
  await expect.element(button('Generar códigos nuevos')).toBeVisible()
  await expect.element(screen.getByRole('alert')).toMatchTextContent('Si la verificación quedó activada, generá')
})

test('if two-step was disabled but the response failed, it shows as off without an error', async () => {
  let enabled = true
  const { screen, button } = await openAccountPane({
    'GET /api/auth/2fa': () => ({ enabled, recovery_left: 8 }),
    'POST /api/auth/2fa/disable': () => {
      enabled = false
      return errorResponse(502)()
    },
  })
  await button('Desactivar').click()
  // The password card in the same pane has a field with this label too, so the last match is the
  // one in the two-step form.
  await screen.getByLabelText('Contraseña actual').last().fill('clave')
  await screen.getByLabelText(/Código de 6/).fill('123456')
  // Same label as the button that opened the form. The form replaces that button, so this click
  // submits.
  await button('Desactivar').click()
  await expect.element(button('Activar')).toBeEnabled()
  expect(screen.getByRole('alert').elements()).toEqual([])
})

/**
 * A locator is looked up anew at each use, so it can be defined before the pane is rendered. The
 * pattern leaves open what follows the device label.
 */
const closing = page.getByRole('button', { name: /^Cerrar Firefox, / })

test('a device that was signed out although the response failed disappears without an error', async () => {
  const devices = [{ id: 'x', ua: 'Firefox/', created_at: '2026-03-01T12:00:00Z' }]
  // `pop` empties the same array that the list route returns. The first DELETE thus removes the
  // device and answers 503, and a repeated one finds nothing and answers 404.
  const { screen } = await openAccountPane({
    'GET /api/auth/sessions': () => devices,
    'DELETE /api/auth/sessions/x': () => errorResponse(devices.pop() ? 503 : 404)(),
  })
  await closing.click()
  await expect.element(closing).not.toBeInTheDocument()
  expect(screen.getByRole('alert').elements()).toEqual([])
})

test('a device that cannot be signed out stays, and the card shows the error', async () => {
  const { screen } = await openAccountPane({
    'GET /api/auth/sessions': [{ id: 'x', ua: 'Firefox/', created_at: '2026-03-01T12:00:00Z' }],
    'DELETE /api/auth/sessions/x': errorResponse(409, 'No se cerró.'),
  })
  await closing.click()
  await expect.element(screen.getByRole('alert')).toHaveTextContent('No se cerró.')
  // The button has to be usable again, so that the user can retry.
  await expect.element(closing).toBeEnabled()
})
