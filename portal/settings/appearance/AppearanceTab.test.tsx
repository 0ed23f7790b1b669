/*
 * Checks in a browser that a chosen theme shows at once, ends up matching what the server holds,
 * and can't be chosen before the stored one has loaded. The tests mount the picker beside
 * `AppearanceSync` and drive both against a fake server whose read and save answers they supply.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { AppearanceSync } from '#core/theme/AppearanceSync.tsx'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { AppearanceTab } from './AppearanceTab.tsx'

const appliedTheme = () => document.documentElement.dataset.brivokTheme
const card = (name: string) => page.getByRole('button', { name })

/**
 * The session's org and username equal the props of `AppearanceSync`, because the tab builds its
 * query key from them.
 */
function openPane(read: () => unknown, save: () => unknown = () => {}) {
  fakeServer({
    'GET /api/auth/me': { username: 'ana', org: 'cruz' },
    'GET /api/auth/appearance': read,
    'PUT /api/auth/appearance': save,
  })
  return renderScreen(
    <>
      <AppearanceSync org="cruz" user="ana" />
      <AppearanceTab />
    </>,
  )
}

test('a theme applies at once, and is reverted if the server rejects it', async () => {
  // Held open so that the test can look at the page between the click and the server's answer.
  const response = Promise.withResolvers<Response>()
  await openPane(
    () => ({ theme: 'forest' }),
    () => response.promise,
  )
  await card('Oscuro').click()
  await expect.poll(appliedTheme).toBe('dark')
  await expect.element(card('Rosa')).toBeDisabled()
  response.resolve(errorResponse(500)())
  await expect.element(page.getByRole('status')).toMatchTextContent('No pudimos guardar tu tema.')
  await expect.poll(appliedTheme).toBe('forest')
  await expect.element(card('Bosque')).toHaveAttribute('aria-pressed', 'true')
})

test('a theme stays if it was saved but the response failed', async () => {
  let theme = 'forest'
  await openPane(
    () => ({ theme }),
    () => {
      // The server stores the theme and still answers 500. The notice must then report success, so
      // the status code alone can't decide the outcome.
      theme = 'dark'
      return errorResponse(500)()
    },
  )
  await card('Oscuro').click()
  await expect.element(page.getByRole('status')).toMatchTextContent('Tema guardado.')
  expect(appliedTheme()).toBe('dark')
})

test('no theme can be chosen until the stored one has loaded', async () => {
  let read: () => unknown = errorResponse(500)
  // The wrapper looks up `read` at each request. Passing `read` itself would keep the failing
  // handler for the retry too.
  await openPane(() => read())
  await expect.element(page.getByRole('alert')).toBeVisible()
  await expect.element(card('Oscuro')).toBeDisabled()
  read = () => ({ theme: 'rose' })
  await card('Reintentar').click()
  await expect.element(card('Oscuro')).toBeEnabled()
})
