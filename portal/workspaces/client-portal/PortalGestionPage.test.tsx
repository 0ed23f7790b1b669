import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { PUBLIC_ORIGIN_META } from '#core/safeUrls.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { openWithPermissions } from '#tests/support/openWithPermissions.tsx'
import { LINK, SUBMISSION } from './clientPortal.fixture.ts'
import { PortalGestionPage } from './PortalGestionPage.tsx'

const button = (name: string | RegExp) => page.getByRole('button', { name })
const textbox = (name: string) => page.getByRole('textbox', { name })
const openTab = (name: RegExp) => page.getByRole('tab', { name }).click()
const expectVisible = (text: string | RegExp) => expect.element(page.getByText(text).last()).toBeVisible()

const STAGE = { id: 's1', nombre: 'Previo', diasOffset: -2, canal: 'correo', plantilla: 'Hola', activa: true }

async function open(responses = {}, permissions = ['ver_facturacion', 'editar_datos']) {
  const { cache, requests } = await openWithPermissions(<PortalGestionPage />, permissions, {
    'GET /api/portal/enlaces': { enlaces: [LINK] },
    'GET /api/portal/envios': { envios: [SUBMISSION] },
    'GET /api/portal/dunning': { reglas: [STAGE] },
    'GET /api/portal/dunning/evaluar': { pendientes: [] },
    ...responses,
  })
  return { cache, requests, sent: () => requests.filter(({ method }) => method !== 'GET').map(({ body }) => body) }
}

test('a new link starts with the public URL, and the form keeps the payment details for the next link', async () => {
  const meta = Object.assign(document.createElement('meta'), { name: PUBLIC_ORIGIN_META, content: 'https://x.test' })
  document.head.append(meta)
  onTestFinished(() => meta.remove())
  const { sent } = await open({ 'POST /api/portal/enlaces': { enlace: LINK, rutaPublica: '/portal/abc' } })
  await page.getByRole('combobox', { name: 'Tipo de portal' }).click()
  await page.getByRole('option', { name: 'Portal de Proveedor' }).click()
  await textbox('Contraparte').fill('Textil Once')
  await textbox('Identificación fiscal').fill('30-7')
  await textbox('Cuenta de cobro').fill('0070999020000038221395')
  await textbox('Alias de la cuenta').fill('cruz.sur')
  await textbox('Días de vigencia').fill('15 días')
  await expectVisible('15 días se toma como 30.')
  await textbox('Días de vigencia').fill('')
  await textbox('Pago online').fill('pagar acá')
  await button('Crear enlace').click()
  await expectVisible(/^Ese CBU no existe/)
  await textbox('Cuenta de cobro').fill('0070999020000038221394')
  await button('Crear enlace').click()
  await expectVisible(/El link de pago no es una dirección web/)
  await textbox('Pago online').fill('mpago.la/2abc')
  await button('Crear enlace').click()
  const address = page.getByText('https://x.test/portal/abc')
  await expect.element(address).toBeVisible()
  // The customer's name must be shown. Otherwise, if the next link fails, this one could be sent to the wrong customer.
  await expect.element(address.element().parentElement).toMatchTextContent(/^Textil Once/)
  const linkPagoUrl = 'https://mpago.la/2abc'
  const party = { tipo: 'proveedor', contraparteNombre: 'Textil Once', contraparteCuit: '30-7' }
  expect(sent()).toEqual([
    { ...party, cbuCobro: '0070999020000038221394', aliasCobro: 'cruz.sur', linkPagoUrl, diasVigencia: 30 },
  ])
  await expect.element(textbox('Contraparte')).toHaveValue('')
  await expect.element(textbox('Alias de la cuenta')).toHaveValue('cruz.sur')
})

test('after a company switch the bank account is cleared, but only once the typed name has been deleted', async () => {
  const { cache } = await open({ 'POST /api/portal/enlaces': { enlace: LINK, rutaPublica: '/portal/abc' } })
  const empresas = ['Norte', 'Sur'].map((nombre) => ({ id: nombre, nombre }))
  const choose = (empresa: string | null) => cache.setQueryData(['me'], (me: object) => ({ ...me, empresas, empresa }))
  const account = textbox('Alias de la cuenta')
  async function create() {
    await textbox('Contraparte').fill('Textil Once')
    await account.fill('cuenta.propia')
    await button('Crear enlace').click()
    await expect.element(textbox('Contraparte')).toHaveValue('')
  }
  choose('Norte')
  await create()
  await textbox('Contraparte').fill('Te')
  choose('Sur')
  // The form sees the new company only in its next rendering. Before that, the account would always still be there.
  await textbox('Contraparte').fill('Textil')
  await expect.element(account).toHaveValue('cuenta.propia')
  await textbox('Contraparte').fill('')
  await expect.element(account).toHaveValue('')
  await create()
  // Text that is typed before any company is chosen belongs to the first company that the user chooses.
  choose(null)
  await expect.element(account).toHaveValue('')
})

test('a link shows its expiry as a business day, and an expired link is not shown as active', async () => {
  const expired = { ...LINK, id: 'l2', contraparteNombre: 'Antiguo', expiraAt: '2020-01-01T12:00:00Z' }
  await open({ 'GET /api/portal/enlaces': { enlaces: [LINK, expired] } })
  await expect.element(page.getByRole('row', { name: /Textil Once/ })).toMatchTextContent(/Activo.*10\/03\/2999/)
  await expect.element(page.getByRole('row', { name: /Antiguo/ })).toMatchTextContent(/Vencido/)
})

test('a double click reviews a submission only once, and the row is disabled in the meantime', async () => {
  const review = Promise.withResolvers()
  const { sent } = await open({ 'POST /api/portal/envios/n1/revisar': () => review.promise })
  await openTab(/Avisos recibidos/)
  // The label tells the customer's words from our own check of the payment.
  await expectVisible(/Informó: .*Transferencia bancaria$/)
  await button(/^Aprobar/).dblClick()
  await expect.element(button(/^Rechazar/)).toBeDisabled()
  review.resolve({ envio: { ...SUBMISSION, estado: 'aprobado' } })
  await expectVisible(/^Aviso de Textil Once marcado como aprobado. Fijate/)
  expect(sent()).toEqual([{ accion: 'aprobar' }])
  await button(/^Rechazar/).click()
  await expect.poll(sent).toEqual([{ accion: 'aprobar' }, { accion: 'rechazar' }])
})

test('reminder rules can be saved and deleted, and if the reminders fail to load, the page does not say that there are none', async () => {
  let reglas = [STAGE]
  const { sent } = await open({
    'GET /api/portal/dunning': () => ({ reglas }),
    'POST /api/portal/dunning': { regla: STAGE },
    'DELETE /api/portal/dunning/s1': () => {
      reglas = []
      return {}
    },
    'GET /api/portal/dunning/evaluar': errorResponse(500, 'Sin recordatorios por ahora'),
  })
  await openTab(/Recordatorios/)
  await expectVisible('Previo · 2 días antes (correo)')
  await expectVisible('Sin recordatorios por ahora')
  await textbox('Días desde el vencimiento').fill('+5')
  await button('Guardar regla').click()
  await expectVisible('Regla de recordatorio guardada.')
  expect(sent()).toMatchObject([{ diasOffset: 5, canal: 'whatsapp' }])
  await button('Eliminar Previo').click()
  await expectVisible('Todavía no configuraste etapas de recordatorio.')
  await expect.poll(() => page.getByRole('tabpanel').element().contains(document.activeElement)).toBe(true)
})

test('users who may only read see no form and no row buttons', async () => {
  const pendientes = [{ invoiceRef: 'f1', diasOffset: -2, importeCentavos: 12_345, moneda: 'USD' }]
  await open({ 'GET /api/portal/dunning/evaluar': { pendientes } }, ['ver_facturacion'])
  for (const [tab, shown] of [
    [/Enlaces/, 'Activo'],
    [/Avisos/, 'aviso_pago'],
    [/Recordatorios/, /^Previo/],
  ] as const) {
    await openTab(tab)
    await expectVisible(shown)
    expect(button(/Crear|Revocar|Aprobar|Guardar|Eliminar/).elements()).toEqual([])
  }
  await expectVisible(/US\$\s123,45/)
})

test('without permission no data is requested', async () => {
  const { requests } = await open({}, [])
  await expectVisible('Pedile a un administrador acceso a facturación y cobranza.')
  expect(requests.filter(({ path }) => path.startsWith('/api/portal'))).toEqual([])
})
