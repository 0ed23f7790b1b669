/*
 * Checks the page that a customer opens from a link, without an account, against both the office
 * that creates the link and the browsers that customers may have. The first test switches between
 * two separate browser contexts, since a payment reported on one side must appear on the other
 * after a reload. The second removes newer functions from the browser before any page script runs,
 * then signs in and opens a link. It also reads the built style sheets in `dist`, so the portal
 * must have been built.
 */
import { globSync, readFileSync } from 'node:fs'
import { expect, onTestFinished, test } from 'vitest'
import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { openBrowserContext } from '#tests/support/browser.ts'
import { watchContentPolicy } from '#tests/support/policyViolations.ts'
import { openPortal } from '#tests/support/portal.ts'

/** Functions that Chrome 109, Safari 16.4 or Firefox 128 does not have, or no browser on a page without HTTPS. */
const LATER_FUNCTIONS = {
  AbortSignal: 'any',
  Array: 'fromAsync',
  'Array.prototype': 'toReversed toSorted toSpliced with',
  'Crypto.prototype': 'randomUUID',
  Map: 'groupBy',
  Object: 'groupBy',
  Promise: 'try withResolvers',
  RegExp: 'escape',
  URL: 'canParse parse',
  'Element.prototype': 'checkVisibility moveBefore',
  'HTMLElement.prototype': 'hidePopover showPopover togglePopover',
  'Iterator.prototype': 'drop every filter find flatMap forEach map reduce some take toArray',
  'Map.prototype': 'getOrInsert getOrInsertComputed',
  'Response.prototype': 'bytes',
  'Set.prototype': 'difference intersection isDisjointFrom isSubsetOf isSupersetOf symmetricDifference union',
  'String.prototype': 'isWellFormed toWellFormed',
  'Uint8Array.prototype': 'toBase64 toHex',
  window: 'requestIdleCallback scheduler Temporal',
}

test('a customer opens a link without an account, reports a payment and sees it approved, until the link is revoked', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/portal-clientes', today: '2026-06-26' })
  const office = portal.page
  await office.getByRole('textbox', { name: 'Contraparte' }).fill('Textil Once')
  const alias = office.getByRole('textbox', { name: 'Alias' })
  await alias.fill('cruz.del.sur')
  const create = office.getByRole('button', { name: 'Crear enlace' })
  // The first attempt is made with no single company selected and must be refused. The form keeps
  // its values, so the same button works once a company is chosen.
  await create.click()
  await office.getByText(/^Esto se hace en una sola empresa/).waitFor()
  async function chooseCompany(name: string) {
    await office.getByRole('button', { name: /^Empresa seleccionada/ }).click()
    await office.getByRole('menuitemradio', { name }).click()
  }
  await chooseCompany('Cruz del Sur Insumos')
  await create.click()
  const address = await office.getByText(`${portal.origin}/portal/`).innerText()
  // The alias is kept for the next link, but customers of another company must not pay into this account.
  expect(await alias.inputValue()).toBe('cruz.del.sur')
  await chooseCompany('Cruz del Sur Logística')
  await expect.poll(() => alias.inputValue()).toBe('')

  // A context of its own has none of the office's cookies, so the page can rely only on the link.
  const { context, closeContext } = await openBrowserContext({ locale: 'en-US', viewport: { width: 390, height: 800 } })
  onTestFinished(closeContext)
  const { failOnViolations } = watchContentPolicy(context)
  const phone = await context.newPage()
  // The listener is attached before the first navigation, so the check at the end covers the
  // requests of the first load too.
  const asked = new Set<string>()
  phone.on('request', (request) => asked.add(request.url()))
  await phone.goto(address)
  await phone.getByText('cruz.del.sur').waitFor()
  await phone.getByText('Factura A').first().waitFor()
  // The phone is set to English, and shared components would follow that.
  expect(await phone.locator('html').getAttribute('lang')).toBe('es')
  // The amount is in the local format, with a point for thousands and a comma for decimals. The
  // office must show the same digits on its approve button.
  await phone.getByRole('textbox', { name: 'Importe' }).fill('12.345,67')
  await phone.getByRole('button', { name: 'Enviar aviso' }).click()
  await phone.getByText('Pendiente de revisión').waitFor()
  // A document wider than the 390 pixels of the window would scroll sideways on a phone.
  expect(await phone.evaluate(() => document.documentElement.scrollWidth)).toBe(390)

  await office.reload()
  await office.getByRole('tab', { name: 'Avisos recibidos' }).click()
  await office.getByRole('button', { name: /^Aprobar .*12\.345,67/ }).click()
  await office.getByText('marcado como aprobado.').waitFor()
  await phone.reload()
  await phone.getByText('Aprobado', { exact: true }).waitFor()

  await office.getByRole('tab', { name: 'Enlaces de portal' }).click()
  await office.getByRole('button', { name: 'Revocar el enlace de Textil Once' }).first().click()
  await office.getByText('Enlace revocado.').waitFor()
  await phone.reload()
  await phone.getByRole('heading', { name: 'Enlace no disponible' }).waitFor()

  // If the frame's file is loaded, add the icon or library that both use to `scripts/build-chunks.ts`.
  expect([...asked].filter((url) => /\/api\/(?!public\/portal\/)|\/frame-/.test(url))).toEqual([])
  expect(portal.pageErrors).toEqual([])
  failOnViolations()
})

test("an older browser can sign in and open a customer's page", async () => {
  await using portal = await openPortal({ path: null })
  const { context, page } = portal
  // An init script runs in each new document before the page's own scripts, so the functions are
  // gone after every navigation as well.
  await context.addInitScript((later) => {
    for (const [holder, names] of Object.entries(later)) {
      // Walks from the global object along the dots: "Array.prototype" gives `Array`, then its
      // prototype. The test browser must have every holder in the table, since `Reflect` throws
      // when it is given undefined.
      const found = holder.split('.').reduce((owner, name) => Reflect.get(owner, name), globalThis)
      for (const name of names.split(' ')) Reflect.deleteProperty(found, name)
    }
  }, LATER_FUNCTIONS)
  await page.goto('/login')
  await page.getByLabel('Usuario').fill('admin@demo.test')
  const password = page.getByLabel('Contraseña', { exact: true })
  // A wrong password comes first, so that the error message is shown in the older browser too.
  await password.fill('otra-clave')
  await page.keyboard.press('Enter')
  await page.getByText('no son correctos').waitFor()
  await password.fill(DEMO_PASSWORD)
  await page.keyboard.press('Enter')
  await page.waitForURL('/')
  await page.getByText('¿En qué trabajamos hoy?').waitFor()
  const link = {
    tipo: 'cliente',
    contraparteNombre: 'Textil Once',
    linkPagoUrl: 'https://pago.example',
    diasVigencia: 1,
  }
  // `page.request` shares the page's cookies, so the link is created as the user who has just
  // signed in.
  await page.goto((await (await page.request.post('/api/portal/enlaces', { data: link })).json()).rutaPublica)
  await page.getByText('Factura A').first().waitFor()
  expect(portal.pageErrors).toEqual([])
  // Chrome 117 to 121 crashes on this rule.
  const hasStartingStyle = (file: string) => readFileSync(file, 'utf8').includes('@starting-style')
  expect(globSync('dist/portal/assets/*.css').filter(hasStartingStyle)).toEqual([])
})
