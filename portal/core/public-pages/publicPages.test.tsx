import { StrictMode } from 'react'
import { expect, test } from 'vitest'
import { failing, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ForgotPasswordPage } from '../account/ForgotPasswordPage.tsx'
import { AccessRequestPage } from './AccessRequestPage.tsx'
import { EmailPreferencesPage } from './EmailPreferencesPage.tsx'
import { ProbarPage } from './ProbarPage.tsx'
import { WhatsappLinking } from './whatsapp/WhatsappLinking.tsx'

const TOKEN = 'a'.repeat(43)

test.each([
  ['a refusal', failing(429, 'Demasiados pedidos.'), 'Demasiados pedidos.'],
  ['a failure without a body', () => new Response(null, { status: 500 }), 'We could not save your message'],
  ['a page in place of the answer', () => new Response('<html>'), 'We could not save your message'],
  ['no answer', () => Promise.reject(new TypeError('Failed to fetch')), 'We could not connect'],
])('the contact form keeps what was typed after %s, and says so in its own language', async (_, response, alert) => {
  fakeServer({ 'POST /api/access-request': response, 'GET /api/auth/status': { signup: false } })
  const screen = await renderScreen(<AccessRequestPage />, { at: '/solicitar-acceso?idioma=en' })
  await screen.getByLabelText('Your name').fill('Ana')
  await screen.getByLabelText('Contact email').fill('ana@example.test')
  await screen.getByRole('button', { name: 'Send message' }).click()
  await expect.element(screen.getByRole('alert').filter({ hasText: alert })).toBeVisible()
  await expect.element(screen.getByLabelText('Your name')).toHaveValue('Ana')
  await expect.element(screen.getByRole('link', { name: 'Create an account' })).not.toBeInTheDocument()
})

test.each([ForgotPasswordPage, EmailPreferencesPage])(
  'a page in Spanish for everybody is read with its voice: case %#',
  async (Page) => {
    fakeServer({ 'GET /api/auth/status': {} })
    const screen = await renderScreen(<Page />)
    const heading = screen.getByRole('heading', { level: 1 })
    await expect.poll(() => heading.element().closest('body [lang]')?.getAttribute('lang')).toBe('es')
  },
)

test('a cut token of the e-mail preferences offers no button', async () => {
  const screen = await renderScreen(<EmailPreferencesPage />, { at: `/email-preferences#${TOKEN.slice(1)}` })
  await expect
    .element(screen.getByRole('alert'))
    .toHaveTextContent('Abrí el enlace que aparece al pie de un correo de bienvenida.')
  await expect.element(screen.getByRole('button')).not.toBeInTheDocument()
})

test('the trial starts once, cuts a long request, and leaves the tour of a real user alone', async () => {
  const requests = fakeServer({ 'POST /api/guest/start': { existente: true }, 'GET /api/auth/me': { username: 'ana' } })
  const page = (
    <StrictMode>
      <ProbarPage />
    </StrictMode>
  )
  const { router } = await renderScreen(page, {
    route: '/probar',
    at: `/probar?desde=web&pedido=++${'x'.repeat(1200)}`,
  })
  await expect.poll(() => router.state.location.pathname).toBe('/')
  expect(requests.filter(({ method }) => method === 'POST').map(({ body }) => body)).toEqual([{ desde: 'web' }])
  expect({ ...localStorage }).toEqual({ 'brivok.session-hint': '1', 'brivok.draft.new': 'x'.repeat(1000) })
})

test.each([
  [failing(429, 'No quedan pruebas por hoy.'), 'No quedan pruebas por hoy.'],
  [() => new Response(null, { status: 500 }), 'No pudimos abrir la prueba. Probá de nuevo en un momento.'],
])('a trial that does not start says why, offers an account and another try: case %#', async (failure, alert) => {
  let response: () => unknown = failure
  fakeServer({
    'POST /api/guest/start': () => response(),
    'GET /api/auth/status': { user: null },
    'GET /api/auth/me': { username: 'invitado' },
  })
  const screen = await renderScreen(<ProbarPage />, { route: '/probar', at: '/probar' })
  await expect.element(screen.getByRole('alert')).toMatchTextContent(alert)
  await expect.element(screen.getByRole('link', { name: 'Crear cuenta gratis' })).toBeVisible()
  response = () => ({ existente: false })
  await screen.getByRole('button', { name: 'Volver a intentar' }).click()
  await expect.poll(() => screen.router.state.location.pathname).toBe('/')
})

test('a cut WhatsApp token gives way to the stored one, and a refused preview allows no link', async () => {
  sessionStorage.setItem('brivok.whatsapp-token', TOKEN)
  const requests = fakeServer({
    'GET /api/auth/status': { user: { name: 'Ana', username: 'ana', org: 'Sur' } },
    'POST /api/whatsapp/link': failing(400, 'Este enlace venció.'),
  })
  const screen = await renderScreen(<WhatsappLinking />, { at: `/whatsapp-login#${'b'.repeat(42)}` })
  await expect.element(screen.getByRole('alert')).toHaveTextContent('Este enlace venció.')
  await expect.element(screen.getByRole('button', { name: 'Vincular esta cuenta' })).toBeDisabled()
  expect(requests.at(-1)?.body).toEqual({ token: TOKEN, confirmar: false })
})
