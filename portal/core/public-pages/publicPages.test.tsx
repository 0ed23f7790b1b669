import { StrictMode } from 'react'
import { expect, test } from 'vitest'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ForgotPasswordPage } from '../account/ForgotPasswordPage.tsx'
import { AccessRequestPage } from './AccessRequestPage.tsx'
import { EmailPreferencesPage } from './EmailPreferencesPage.tsx'
import { ProbarPage } from './ProbarPage.tsx'
import { WhatsappLinkPage } from './whatsapp/WhatsappLinkPage.tsx'

const TOKEN = 'a'.repeat(43)

test.each([
  ['an error response', errorResponse(429, 'Demasiados pedidos.'), 'Demasiados pedidos.'],
  ['an error response without a body', () => new Response(null, { status: 500 }), 'We could not save your message'],
  ['an HTML page instead of the response', () => new Response('<html>'), 'We could not save your message'],
  ['no response', () => Promise.reject(new TypeError('Failed to fetch')), 'We could not connect'],
])(
  'after %s, the contact form keeps the typed text and shows the error in its own language',
  async (_, response, alert) => {
    fakeServer({ 'POST /api/access-request': response, 'GET /api/auth/status': { signup: false } })
    const screen = await renderScreen(<AccessRequestPage />, { at: '/solicitar-acceso?idioma=en' })
    await screen.getByLabelText('Your name').fill('Ana')
    await screen.getByLabelText('Contact email').fill('ana@example.test')
    await screen.getByRole('button', { name: 'Send message' }).click()
    await expect.element(screen.getByRole('alert').filter({ hasText: alert })).toBeVisible()
    await expect.element(screen.getByLabelText('Your name')).toHaveValue('Ana')
    await expect.element(screen.getByRole('link', { name: 'Create an account' })).not.toBeInTheDocument()
  },
)

test.each([ForgotPasswordPage, EmailPreferencesPage])(
  'a page that is always in Spanish tells screen readers so: case %#',
  async (Page) => {
    fakeServer({ 'GET /api/auth/status': {} })
    const screen = await renderScreen(<Page />)
    const heading = screen.getByRole('heading', { level: 1 })
    await expect.poll(() => heading.element().closest('body [lang]')?.getAttribute('lang')).toBe('es')
  },
)

test('an incomplete token for the email preferences shows no button', async () => {
  const screen = await renderScreen(<EmailPreferencesPage />, { at: `/email-preferences#${TOKEN.slice(1)}` })
  await expect
    .element(screen.getByRole('alert'))
    .toHaveTextContent('Abrí el enlace que aparece al pie de un correo de bienvenida.')
  await expect.element(screen.getByRole('button')).not.toBeInTheDocument()
})

test('the trial starts once, shortens a long request, and leaves the welcome tour of a real user unchanged', async () => {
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
  expect({ ...localStorage }).toEqual({
    'brivok.session-hint': '1',
    'brivok.draft.new': 'x'.repeat(1000),
    'brivok.linked-request': 'x'.repeat(1000),
  })
})

test('a guest does not see what a user had typed when the session was lost', async () => {
  localStorage.setItem('brivok.last-user', JSON.stringify({ userKey: 'ana' }))
  localStorage.setItem('brivok.draft.new', 'El sueldo de Luis')
  fakeServer({ 'POST /api/guest/start': {}, 'GET /api/auth/me': { username: 'invitado-1', invitado: true } })
  const { router } = await renderScreen(<ProbarPage />, { route: '/probar', at: '/probar?pedido=Hola' })
  await expect.poll(() => router.state.location.pathname).toBe('/')
  expect(localStorage.getItem('brivok.draft.new')).toBe('Hola')
})

test.each([
  [errorResponse(429, 'No quedan pruebas por hoy.'), 'No quedan pruebas por hoy.'],
  [() => new Response(null, { status: 500 }), 'No pudimos abrir la prueba. Probá de nuevo en un momento.'],
])('if the trial does not start, the page says why and offers to sign up: case %#', async (failure, alert) => {
  fakeServer({ 'POST /api/guest/start': failure })
  const screen = await renderScreen(<ProbarPage />, { route: '/probar', at: '/probar' })
  await expect.element(screen.getByRole('alert')).toMatchTextContent(alert)
  await expect.element(screen.getByRole('link', { name: 'Crear cuenta gratis' })).toBeVisible()
})

test('an incomplete WhatsApp token is replaced by the stored one, and a rejected preview disables linking', async () => {
  sessionStorage.setItem('brivok.whatsapp-token', TOKEN)
  const requests = fakeServer({
    'GET /api/auth/status': { user: { name: 'Ana', username: 'ana', org: 'Sur' } },
    'POST /api/whatsapp/link': errorResponse(400, 'Este enlace venció.'),
  })
  const screen = await renderScreen(<WhatsappLinkPage />, { at: `/whatsapp-login#${'b'.repeat(42)}` })
  await expect.element(screen.getByRole('alert')).toHaveTextContent('Este enlace venció.')
  await expect.element(screen.getByRole('button', { name: 'Vincular esta cuenta' })).toBeDisabled()
  expect(requests.at(-1)?.body).toEqual({ token: TOKEN, confirmar: false })
})
