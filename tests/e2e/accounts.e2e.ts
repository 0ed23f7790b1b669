/*
 * Walks through the ways into an account: first set-up, sign-up, invitation, password reset,
 * external sign-in and the return to an application that asked for access. Most tests open their
 * own portal, act through forms and links as a visitor would, and take mailed links from the demo
 * mailbox. They finish by asking the API who is signed in, so a page that merely looks right is
 * not enough. The last two tests block script files to see what the sign-in page can do without
 * them.
 */
import type { Page, Request } from 'playwright'
import { expect, onTestFinished, test } from 'vitest'
import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { computeTotpCode } from '#demo/areas/accounts/totpCodes.ts'
import type { Mail } from '#demo/mailbox.ts'
import { openBrowserContext } from '#tests/support/browser.ts'
import { openPortal } from '#tests/support/portal.ts'

const PASSWORD = 'una-clave-larga'

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const waitForHeading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true }).waitFor()
/**
 * `page.request` shares its cookies with the page, so this returns the user of that browser's
 * session, or null when nobody is signed in.
 */
const fetchSessionUser = async (page: Page) => (await (await page.request.get('/api/auth/status')).json()).user

/**
 * Enter goes to the field filled last, which submits its form. The labels must match exactly, so
 * `Contraseña` does not also find `Repetir contraseña`.
 */
async function submitForm(page: Page, fields: Record<string, string>) {
  for (const [label, value] of Object.entries(fields)) await page.getByLabel(label, { exact: true }).fill(value)
  await page.keyboard.press('Enter')
}

/**
 * Reads the mailbox once and takes the first mail whose subject contains the text, so the mail
 * must have been sent before the call.
 */
async function findMailedLink(page: Page, subject: string): Promise<string> {
  const mails: Mail[] = await (await page.request.get('/__demo/mail')).json()
  return mails.find((mail) => mail.subject.includes(subject))?.link ?? 'no such mail'
}

test('the first administrator sets up an empty installation, once', async () => {
  await using portal = await openPortal({ empty: true, path: '/login' })
  const { page } = portal
  await submitForm(page, {
    Empresa: 'Ferretería Sur',
    'Tu nombre': 'Ana Paz',
    'Usuario (email)': 'ana@demo.test',
    Contraseña: PASSWORD,
    'Repetir contraseña': PASSWORD,
  })
  await page.waitForURL('/')
  expect(await fetchSessionUser(page)).toMatchObject({ org: 'Ferretería Sur', role: 'admin' })
  // Without cookies the browser is a stranger again, and the set-up page must now send it to the
  // sign-in page.
  await portal.context.clearCookies()
  await page.goto('/setup')
  await page.waitForURL('/login')
})

test('a visitor signs up in Portuguese, confirms the address and signs in with the keyboard alone', async () => {
  await using portal = await openPortal({ path: '/signup?pais=BR' })
  const { page } = portal
  await submitForm(page, { 'Seu nome': 'Bia', 'E-mail': 'bia@demo.test', Senha: PASSWORD, 'Repita a senha': PASSWORD })
  await waitForHeading(page, 'Confirme seu e-mail')
  expect(await page.getByLabel('E-mail').inputValue()).toBe('bia@demo.test')

  await page.goto(await findMailedLink(page, 'Confirmá'))
  await page.waitForURL('/verify-email')
  // Opening the mailed link does not confirm the address yet: the right password is still refused
  // until the button is pressed.
  const early = await page.request.post('/api/auth/login', { data: { username: 'bia@demo.test', password: PASSWORD } })
  expect(early.status()).toBe(403)
  await press(page, 'Confirmar correo')
  await waitForHeading(page, 'Correo confirmado')

  await page.getByRole('link', { name: 'Ir a iniciar sesión' }).press('Enter')
  await waitForHeading(page, 'Iniciar sesión')
  // No field is clicked first, so this works only if the page has put the focus on the user name
  // and Tab leads to the password. The `\n` presses Enter.
  await page.keyboard.type('bia@demo.test')
  await page.keyboard.press('Tab')
  await page.keyboard.type(`${PASSWORD}\n`)
  await page.waitForURL('/')
  expect(await fetchSessionUser(page)).toMatchObject({ personal: true, region: { codigo: 'BR' } })
})

test('an invitation to a company with two-step sign-in includes its set-up, and works once', async () => {
  // The test reads the clipboard back, which the browser allows only with these permissions.
  await using portal = await openPortal({ path: null, browser: { permissions: ['clipboard-read', 'clipboard-write'] } })
  const { page } = portal
  const invitation = await findMailedLink(page, 'Financiera Alerce')
  const logIn = () => submitForm(page, { Usuario: 'ana@demo.test', Contraseña: PASSWORD })
  await page.goto(invitation)
  await submitForm(page, { 'Tu nombre': 'Ana', 'Usuario (email)': 'ana@demo.test', Contraseña: PASSWORD })
  await logIn()
  await submitForm(page, { 'Código de 6 dígitos': computeTotpCode(await page.locator('code').innerText()) })
  await press(page, 'Copiar los códigos')
  // The code is kept now because the second sign-in, further down, uses it in place of the
  // authenticator app.
  const recoveryCode = await page.getByRole('listitem').first().innerText()
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toContain(recoveryCode)
  await press(page, 'Ya los guardé, continuar')
  await page.waitForURL('/')

  await portal.context.clearCookies()
  // The same invitation is opened again without a session, so the page must judge the link itself.
  await page.goto(invitation)
  await waitForHeading(page, 'Link vencido')
  await page.getByRole('link', { name: 'Ir a iniciar sesión' }).click()
  await logIn()
  await press(page, 'No puedo usar mi app')
  await submitForm(page, { 'Código de recuperación': recoveryCode })
  await page.waitForURL('/')
  expect(await fetchSessionUser(page)).toMatchObject({ org: 'Financiera Alerce' })
})

test('a reset link works after a server error, but only once, and is not sent to pages opened from it', async () => {
  await using portal = await openPortal({ path: '/login' })
  const { page } = portal
  await page.getByRole('link', { name: '¿Olvidaste la contraseña?' }).click()
  await submitForm(page, { 'Correo electrónico': 'ventas@demo.test' })
  await page.getByText('Si corresponde').waitFor()
  const link = await findMailedLink(page, 'contraseña nueva')

  // The failure hits the check of the link. It must not use the link up, because the same link
  // sets the password after the retry.
  portal.faults.add({ path: '/auth/reset/', status: 500, error: 'La base no responde.' })
  await page.goto(link)
  await page.getByText('La base no responde.').waitFor()
  await press(page, 'Volver a intentar')
  // Waiting starts before the click, or the popup could open unnoticed.
  const terms = page.waitForEvent('popup')
  await page.getByRole('link', { name: 'Términos' }).click()
  // The opened page learns only the origin, not the path of the reset link.
  expect(await (await terms).evaluate('document.referrer')).toBe(`${portal.origin}/`)
  await submitForm(page, { 'Contraseña nueva': PASSWORD, 'Repetir contraseña': PASSWORD })
  await page.waitForURL('/')
  expect(await fetchSessionUser(page)).toMatchObject({ username: 'ventas@demo.test' })

  await page.goto(link)
  await waitForHeading(page, 'Link vencido')
})

test('a phone gets its session from the browser after an external sign-in', async () => {
  await using portal = await openPortal({ path: null, browser: { isMobile: true, hasTouch: true } })
  const { page: browser, origin } = portal
  // A second context has its own cookies, so the phone and the browser share no session and one
  // has to be handed over.
  const { context, closeContext } = await openBrowserContext({ baseURL: origin, locale: 'es-AR' })
  onTestFinished(closeContext)
  const phone = await context.newPage()
  // Stands in for the mobile app: when the phone's page calls `openAuth`, the address opens in the
  // other browser. Both parts must be set before the phone loads the page.
  await phone.exposeFunction('openBrowser', async (url: string) => void (await browser.goto(url)))
  await phone.addInitScript('window.brivokMobile = { openAuth: (url) => openBrowser(url) }')
  await phone.goto('/login')
  await press(phone, 'Ingresar')

  await browser.getByRole('link', { name: 'Google' }).click()
  await press(browser, 'Continuar')
  await browser.getByText('empezaste en la aplicación, no en este navegador.').waitFor()
  // The external sign-in alone must not sign the phone in. It gets its session only after the user
  // has read the notice and continued.
  expect(await fetchSessionUser(phone)).toBeNull()
  await press(browser, 'Continuar en BRIVOK')
  await waitForHeading(browser, 'Podés volver a BRIVOK')
  await phone.waitForURL('/')
  expect(await fetchSessionUser(phone)).toMatchObject({ username: 'admin@demo.test' })
})

test.for([
  [
    'a password',
    async (page: Page) => {
      const historyLength = await page.evaluate('history.length')
      await submitForm(page, { Usuario: 'admin@demo.test', Contraseña: DEMO_PASSWORD })
      await page.waitForURL('/oauth/**')
      // The back button must not lead to the form, which the browser may show again with the typed password.
      expect(await page.evaluate('history.length')).toBe(historyLength)
    },
  ],
  [
    'Google',
    async (page: Page) => {
      await page.getByRole('link', { name: 'Google' }).click()
      await press(page, 'Continuar')
    },
  ],
] as const)(
  'after a sign-in with %s the user returns to the application that requested access, once',
  async ([, signIn]) => {
    const next = '/oauth/authorize?client_id=7'
    // The target has its own `?` and `=`, so it is encoded to remain one value:
    // `%2Foauth%2Fauthorize%3Fclient_id%3D7`.
    await using portal = await openPortal({ path: `/login?next=${encodeURIComponent(next)}` })
    const { page } = portal
    // The test answers this address itself, so it depends only on the browser arriving there with
    // the query intact.
    await page.route(portal.origin + next, (route) => route.fulfill({ body: '¿Permitir el acceso?' }))
    await signIn(page)
    await page.getByText('¿Permitir el acceso?').waitFor()
    // A later visit to the start page must stay in the portal and not lead to the application
    // again.
    await page.goto('/')
    await page.locator('textarea').waitFor()
  },
)

test('release notes that fail to load show an error and leave the form unchanged', async () => {
  await using portal = await openPortal({ path: '/login' })
  const { page } = portal
  await page.getByLabel('Usuario').fill('ana@demo.test')
  // Blocked only after the page has loaded, so the form works and just the scripts requested from
  // now on fail.
  await page.route('/assets/*.js', (route) => route.abort())
  await page.getByRole('button', { name: 'Novedades' }).click()
  await page.getByText('No pudimos abrir este panel.').waitFor()
  expect(await page.getByLabel('Usuario').inputValue()).toBe('ana@demo.test')
})

test('the sign-in page loads the linked pages in advance, so that they open without a network or after a new release', async () => {
  await using portal = await openPortal({ path: null })
  const { page } = portal
  // Holds the requests that have started but not finished. A failed request would stay in it, so
  // the poll below passes only when all of them have completed.
  const underWay = new Set<Request>()
  page.on('request', (request) => underWay.add(request))
  page.on('requestfinished', (request) => underWay.delete(request))
  // The wait is set up together with the navigation, because the script may be requested before
  // `goto` returns.
  await Promise.all([page.waitForRequest('**/VerifyEmailPage-*.js'), page.goto('/login')])
  await expect.poll(() => underWay.size).toBe(0)
  // From here a page opens only if its script was already loaded.
  await page.route('/assets/*.js', (route) => route.abort())
  for (const [link, title] of [
    ['¿No tenés cuenta?', 'Creá tu cuenta'],
    ['¿Olvidaste la contraseña?', 'Recuperá tu acceso'],
    ['Confirmar', 'Confirmá tu correo'],
  ] as const) {
    await page.getByRole('link', { name: link }).click()
    await waitForHeading(page, title)
    // Returns to the sign-in page, where the next link is.
    await page.goBack()
  }
})
