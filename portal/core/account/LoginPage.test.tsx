import { focusManager, QueryClient } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { expectMessageInUrl } from '../messageFromUrl.ts'
import { queryClient } from '../queryClient.ts'
import { LoginPage } from './LoginPage.tsx'

const STATUS = 'GET /api/auth/status'
const SIGNED_OUT = { [STATUS]: { user: null, setup_required: false } }
const user = { username: 'ana@demo.test', name: 'Ana' }

const button = (name: string) => page.getByRole('button', { name, exact: true })
const password = page.getByLabelText('Contraseña', { exact: true })
const renderPage = (query = '', cache?: QueryClient) =>
  renderScreen(<LoginPage />, { route: '/login', at: `/login${query}`, cache })

async function logIn() {
  await page.getByLabelText('Usuario').fill(user.username)
  await password.fill('secreta')
  await button('Ingresar').click()
}

test.each([
  [{ user, setup_required: true }, '', '/setup'],
  [{ user }, '?next=https://evil.example/oauth/authorize?', '/'],
])('the status %o redirects /login%s to %s', async (status, query, destination) => {
  fakeServer({ [STATUS]: status })
  const { router } = await renderPage(query)
  await expect.poll(() => router.state.location.pathname).toBe(destination)
})

test('an error response replaces the notice from the URL and keeps the typed text, and a double submit sends one request', async () => {
  const requests = fakeServer({
    [STATUS]: errorResponse(500),
    'POST /api/auth/login': errorResponse(401, 'Clave incorrecta.'),
  })
  expectMessageInUrl()
  await renderPage(`?error=<b>${'x'.repeat(300)}`)
  await expect.element(page.getByRole('alert')).toMatchTextContent(/^<b>x{197}$/)

  await page.getByLabelText('Usuario').fill(user.username)
  await password.fill('secreta')
  await button('Mostrar contraseña').click()
  await expect.element(password).toHaveAttribute('type', 'text')
  document.forms[0]?.requestSubmit()
  document.forms[0]?.requestSubmit()

  await expect.element(page.getByRole('alert')).toMatchTextContent('Clave incorrecta.')
  await expect.element(password).toHaveValue('secreta')
  expect(requests.filter(({ method }) => method === 'POST').map(({ body }) => body)).toEqual([
    { username: user.username, password: 'secreta' },
  ])
})

test("a link cannot show a stranger's message as ours", async () => {
  fakeServer(SIGNED_OUT)
  await renderPage('?error=Llamá al 0800 y decinos tu clave.')
  await expect.element(page.getByRole('alert')).toMatchTextContent(/^No se pudo iniciar sesión$/)
})

test('after a lost session the form is shown, and the next user sees no cached data of the previous one', async () => {
  fakeServer({ ...SIGNED_OUT, 'POST /api/auth/login': {} })
  const cache = new QueryClient({ defaultOptions: { queries: { staleTime: 30_000 } } })
  cache.setQueryData(['auth-status'], { user })
  cache.setQueryData(['conversations'], ['of the previous user'])
  const { router } = await renderPage('', cache)
  await logIn()
  await expect.poll(() => router.state.location.pathname).toBe('/')
  expect(cache.getQueryData(['conversations'])).toBeUndefined()
})

test('switching the mode of the second step clears it, and going back keeps the user name but not the password', async () => {
  fakeServer({
    ...SIGNED_OUT,
    'POST /api/auth/login': { two_factor: { challenge: 'c1', kind: 'login' } },
    'POST /api/auth/2fa/challenge': errorResponse(401, 'Código incorrecto.'),
  })
  await renderPage()
  await logIn()
  await page.getByLabelText('Código de 6 dígitos').fill('000000')
  await button('Continuar').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('Código incorrecto.')
  await expect.element(button('Continuar')).toHaveFocus()

  await button('No puedo usar mi app').click()
  await expect.element(page.getByLabelText('Código de recuperación')).toHaveValue('')
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()

  await button('Volver').click()
  await expect.element(page.getByLabelText('Usuario')).toHaveValue(user.username)
  await expect.element(password).toHaveValue('')
})

test('if the response to enabling the second step is lost, the user is told to create recovery codes, and codes stay on screen after a reconnect', async () => {
  const confirm = vi.fn(() => Response.json({ recovery_codes: ['aaaaa-bbbbb'] }))
  fakeServer({
    ...SIGNED_OUT,
    'POST /api/auth/login': { two_factor: { challenge: 'c1', kind: 'enroll' } },
    'POST /api/auth/2fa/enroll/start': { qr: '', secret: 'ABC' },
    'POST /api/auth/2fa/enroll/confirm': confirm.mockImplementationOnce(errorResponse(502)),
  })
  const { cache } = await renderPage()
  await logIn()
  await page.getByLabelText('Código de 6 dígitos').fill('123456')
  await button('Activar e ingresar').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('generá tus códigos de recuperación')

  await button('Activar e ingresar').click()
  await expect.element(page.getByText('aaaaa-bbbbb')).toBeVisible()
  cache.getQueryCache().onOnline()
  expect(cache.isFetching()).toBe(0)
})

test('the desktop program shows no form, but a code to compare while it waits for the browser', async () => {
  fakeServer(SIGNED_OUT)
  const signIn = Promise.withResolvers<void>()
  const subscribeSignInCode = vi.fn((_: (code: string) => void) => () => {})
  vi.stubGlobal('brivokDesktop', { signIn: () => signIn.promise, cancelSignIn: signIn.reject, subscribeSignInCode })
  await renderPage('?error=x')
  await button('Iniciar sesión').click()
  subscribeSignInCode.mock.lastCall?.[0]('A1B2C3')
  await expect.element(page.getByRole('status')).toMatchTextContent('A1B2C3')
  await expect.element(password).not.toBeInTheDocument()

  await button('Cancelar').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('No se completó el ingreso.')
  await expect.element(page.getByRole('status')).not.toMatchTextContent('A1B2C3')
})

test('after a sign-in with one window of the desktop program, its other windows leave the sign-in page too', async () => {
  let status: object = { user: null }
  fakeServer({ [STATUS]: () => Response.json(status) })
  vi.stubGlobal('brivokDesktop', {})
  const { router } = await renderPage('', queryClient)
  await expect.element(button('Iniciar sesión')).toBeVisible()
  status = { user }
  focusManager.onFocus()
  await expect.poll(() => router.state.location.pathname).toBe('/')
})

test('the desktop program offers to sign in even if the status cannot be loaded', async () => {
  const requests = fakeServer({ [STATUS]: errorResponse(500) })
  vi.stubGlobal('brivokDesktop', { signIn: () => new Promise(() => {}) })
  await renderPage()
  await button('Iniciar sesión').click()
  await expect.element(button('Esperando tu confirmación')).toBeVisible()
  expect(requests).toHaveLength(1)
})

test('the mobile app shows that a sign-in failed, but nothing if it was cancelled', async () => {
  fakeServer({
    ...SIGNED_OUT,
    'GET /api/auth/desktop/status': { poll: true, public_callback: true },
    'POST /api/auth/desktop/poll': () => Response.json({ pending: true }, { status: 202 }),
  })
  vi.stubGlobal('brivokMobile', { openAuth: vi.fn().mockRejectedValueOnce(new Error('no browser')) })
  await renderPage()
  await button('Ingresar').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('No se completó el ingreso.')

  await button('Ingresar').click()
  await button('Cancelar').click()
  await expect.element(button('Ingresar')).toBeEnabled()
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
})
