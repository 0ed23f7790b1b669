import { useState } from 'react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { Issuer } from '#core/api/invoicing/setupRecords.ts'
import { sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { restoreOrDiscardForms } from '#kit/unsaved/formRecovery.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'
import { SETUP } from '../samples.fixture.ts'
import {
  chooseOption,
  clickInDialog,
  expectVisibleText,
  findButton,
  findLabeledField,
  type Responses,
  renderInvoicingTab,
} from '../screen.fixture.tsx'
import { SettingsTab } from './SettingsTab.tsx'

const open = (responses: Responses, setup = {}) =>
  renderInvoicingTab((runner) => <SettingsTab {...runner} setup={{ ...SETUP, ...setup }} onRegistered={() => {}} />, {
    'GET /arca/platform': { available: true, certificateCuit: '30716543214' },
    'GET /issuers/real/connection': {},
    ...responses,
  })
const file = (bytes: number, letter: string) => new File([letter.repeat(bytes)], `${letter}.pem`)

test('a company is saved without the mode that it lacks, and a removed exception is not sent', async () => {
  const issuer = { ...SETUP.issuers[0], mode: undefined, startDateOmission: 'professional_fees', unseen: 1 }
  const stored = { ...issuer, paymentAlias: 'cruz.sur' }
  const { posted } = await open(
    { 'GET /setup': { ...SETUP, issuers: [stored] }, 'POST /issuers': ({ body }) => body },
    { issuers: [issuer] },
  )
  await chooseOption('Fecha en facturas de servicios', 'Mostrar inicio de actividades')
  await expect.element(page.getByRole('combobox', { name: 'Facturación' })).toHaveTextContent('Comprobantes reales')
  await findLabeledField('CBU para cobrar').fill('0070')
  await findLabeledField('No permitir fechas anteriores a').fill('01/06/2026')
  await findLabeledField('Habilitar emisión para esta empresa').click()
  await findButton('Guardar empresa').click()
  // The alias that a colleague has saved since is kept.
  const typed = { mode: undefined, cbu: '0070', restrictionDate: '2026-06-01', enabled: true }
  await expect.poll(posted).toEqual([{ ...SETUP.issuers[0], ...typed, unseen: 1, paymentAlias: 'cruz.sur' }])
})

test('a typed CBU with a wrong digit is not saved, but one that is already saved does not stop other changes', async () => {
  const issuer = { ...SETUP.issuers[0], cbu: '0170907420000031584371' }
  const { posted } = await open(
    { 'GET /setup': { ...SETUP, issuers: [issuer] }, 'POST /issuers': ({ body }) => body },
    { issuers: [issuer] },
  )
  await findLabeledField('Alias para cobrar').fill('cruz.sur')
  await findButton('Guardar empresa').click()
  await expectVisibleText('Guardamos los datos de la empresa.')
  await findLabeledField('CBU para cobrar').fill('0170907420000031584381')
  await findButton('Guardar empresa').click()
  await expect.element(findLabeledField('CBU para cobrar')).toBeInvalid()
  expect(posted()).toEqual([{ ...issuer, paymentAlias: 'cruz.sur' }])
})

test('if the connection or the CAEA codes cannot be fetched, the page does not claim that there are none', async () => {
  await open({
    'GET /issuers/real/connection': errorResponse(500, 'Sin estado.'),
    'GET /issuers/real/caea': errorResponse(500, 'Sin códigos.'),
  })
  await findButton(/CAEA/).click()
  await expectVisibleText(/Sin estado\./)
  await expectVisibleText('Sin códigos.')
  expect(document.body.textContent).not.toMatch(/Sin conectar|Todavía no hay CAEA/)
})

test('on the last evening of a month, CAEA codes are requested for the second half of that month', async () => {
  vi.setSystemTime('2026-07-01T01:00:00Z')
  onTestFinished(() => void vi.useRealTimers())
  const { posted } = await open({ 'GET /issuers/real/caea': [], 'POST /issuers/real/caea': {} })
  await findButton(/CAEA/).click()
  await findButton('Solicitar / Consultar CAEA').click()
  await expect.poll(posted).toEqual([{ period: '202606', order: 2 }])
})

test('a certificate or key that is too large is rejected, and both files are cleared after sending', async () => {
  const { posted } = await open({ 'PUT /issuers/real/credentials': {} })
  const [certificate, key] = [
    findLabeledField('Certificado entregado por ARCA'),
    findLabeledField('Clave privada del certificado'),
  ]
  const save = findButton('Guardar certificado')
  await userEvent.upload(certificate, file(1, 'c'))
  await findLabeledField('Ya tengo un certificado y su clave privada').click()
  await expect.element(save).toBeDisabled()

  for (const [input, chosen, complaint] of [
    [certificate, file(100_001, 'c'), /Revisá el tamaño/],
    [certificate, file(100_000, 'c'), /Elegí la clave privada/],
    [key, file(20_001, 'k'), /Revisá el tamaño/],
  ] as const) {
    await userEvent.upload(input, chosen)
    await save.click()
    await expectVisibleText(complaint)
  }
  await userEvent.upload(key, file(20_000, 'k'))
  await findLabeledField('CUIT del titular del certificado').fill('20-28400018-9')
  await save.click()
  await expect.element(page.getByText('k.pem')).not.toBeInTheDocument()
  expect(posted()).toEqual([
    { certificate: 'c'.repeat(100_000), privateKey: 'k'.repeat(20_000), certificateCuit: '20284000189' },
  ])
})

test("the platform's certificate is saved for the selected environment, and its key is cleared afterwards", async () => {
  const responses = [errorResponse(409, 'El certificado venció.'), () => ({})]
  const { posted } = await open(
    { 'PUT /arca/platform': () => responses.shift()?.() },
    { issuers: [], isGlobalAdmin: true },
  )
  const save = findButton('Guardar autorización fiscal')
  await chooseOption('Entorno', 'Homologación')
  await findLabeledField('CUIT del titular').fill('30-71654321-4')
  await userEvent.upload(findLabeledField('Certificado'), file(1, 'c'))
  await expect.element(save).toBeDisabled()
  await userEvent.upload(findLabeledField('Clave privada'), file(20_001, 'k'))
  await save.click()
  await expectVisibleText('Revisá el tamaño de los archivos.')
  await userEvent.upload(findLabeledField('Clave privada'), file(1, 'k'))
  await save.click()
  await expectVisibleText('El certificado venció.')
  await expectVisibleText('k.pem')
  await save.click()
  await expect.element(page.getByText('k.pem')).not.toBeInTheDocument()
  const sent = { mode: 'homologation', certificateCuit: '30716543214', certificate: 'c', privateKey: 'k' }
  expect(posted()).toEqual([sent, sent])
})

test.each([true, false])('a delegation can be checked only if the platform is set up (%s)', async (available) => {
  const verification = { ready: false, message: 'Falta autorizar.', pointsOfSale: [1, 12] }
  await open(
    { 'GET /issuers/real/connection': { provider: { available, certificateCuit: '30716543214' }, verification } },
    { issuers: [{ ...SETUP.issuers[0], connectionType: 'delegation' }] },
  )
  await expectVisibleText('Falta autorizar. Puntos de venta: 00001, 00012.')
  await expectVisibleText(
    available ? /^Autorizá Facturación Electrónica al CUIT 30716543214/ : /debe completar su autorización/,
  )
  const check = expect.element(findButton('Comprobar autorización y punto de venta'))
  await (available ? check.toBeEnabled() : check.toBeDisabled())
})

test('screen readers announce the result of a new check at ARCA, even if its text is the same', async () => {
  const verification = { ready: false, message: 'Falta autorizar.', checkedAt: '2026-06-15T12:00:00Z' }
  await open(
    {
      'GET /issuers/real/connection': () => ({ provider: { available: true }, verification }),
      'POST /issuers/real/check': () => {
        verification.checkedAt = '2026-06-15T12:01:00Z'
        return verification
      },
    },
    { issuers: [{ ...SETUP.issuers[0], connectionType: 'delegation' }] },
  )
  const result = page.getByRole('status').filter({ hasText: 'Falta autorizar.' })
  await expect.element(result).toBeInTheDocument()
  const oldResult = result.element()
  await findButton('Comprobar autorización y punto de venta').click()
  await expect.poll(() => oldResult.isConnected).toBe(false)
  await expect.element(result).toBeInTheDocument()
})

async function register() {
  await page.getByPlaceholder('Once dígitos').fill('30712345671')
  await page.getByRole('textbox', { name: 'Razón social' }).first().fill('Sur')
  await page.getByRole('combobox', { name: 'Condición frente al IVA' }).first().click()
  await page.getByRole('option', { name: 'Exento' }).click()
  await page.getByPlaceholder('Tu punto de venta de facturación electrónica').fill('4')
  await findLabeledField('Revisé los datos de la empresa y el punto de venta.').click()
  await findButton('Registrar empresa').click()
}

test('if the response to a registration contains no company, the page says that the outcome is unknown', async () => {
  await open({ 'POST /company/register': {} }, { issuers: [] })
  await register()
  await expectVisibleText(/Aun así, puede/)
})

test('a registration that was not finished when the session ended can be restored', async () => {
  const screen = await open({})
  await findButton('Registrar otra empresa').click()
  await page.getByPlaceholder('Once dígitos').fill('30712345671')
  await findLabeledField('Razón social').first().fill('Sur')
  sessionEndStore.set({ kind: 'session', setupRequired: false })
  await screen.unmount()
  sessionEndStore.set(null)
  await open({})
  await expect.element(findButton('Registrar otra empresa')).toBeVisible()
  restoreOrDiscardForms('restore')
  await expect.element(page.getByPlaceholder('Once dígitos')).toHaveValue('30712345671')
  await expect.element(findLabeledField('Razón social').first()).toHaveValue('Sur')
})

test('opening a newly registered company needs confirmation if another one has unsaved changes', async () => {
  const registered = { ...SETUP.issuers[0], id: 'new', name: 'Sur' }
  function Page({ runner }: { runner: InvoicingAction }) {
    const [latest, setLatest] = useState<Issuer>()
    const issuers = latest ? [...SETUP.issuers, latest] : SETUP.issuers
    return <SettingsTab {...runner} setup={{ ...SETUP, issuers }} registeredIssuer={latest} onRegistered={setLatest} />
  }
  await renderInvoicingTab((runner) => <Page runner={runner} />, {
    'GET /arca/platform': { available: true, certificateCuit: '30716543214' },
    'GET /issuers/new/connection': {},
    'POST /company/register': { issuer: registered },
  })
  await findLabeledField('Alias para cobrar').fill('cruz.sur')
  await findButton('Registrar otra empresa').click()
  await register()
  await clickInDialog('Cancelar')
  await expect.element(findLabeledField('Alias para cobrar')).toHaveValue('cruz.sur')
  await findButton(/^Sur/).click()
  await clickInDialog('Descartar cambios')
  await expect.element(findLabeledField('Alias para cobrar')).toHaveValue('')
})

test('any change clears the checkbox "reviewed", and a rejected registration keeps the typed values', async () => {
  const { posted } = await open(
    { 'POST /company/register': errorResponse(409, 'Ya está registrada.') },
    { issuers: [] },
  )
  const tick = findLabeledField('Revisé los datos de la empresa y el punto de venta.')
  await page.getByPlaceholder('Once dígitos').fill('30-71234567-1')
  await page.getByRole('textbox', { name: 'Razón social' }).fill('Sur')
  await chooseOption('Condición frente al IVA', 'Exento')
  await tick.click()
  await page.getByPlaceholder('Tu punto de venta de facturación electrónica').fill('4')
  await expect.element(findButton('Registrar empresa')).toBeDisabled()
  await tick.click()
  await findButton('Registrar empresa').click()
  await expectVisibleText('Ya está registrada.')
  await expect.element(page.getByRole('textbox', { name: 'Razón social' })).toHaveValue('Sur')
  const company = { cuit: '30712345671', taxCondition: 'exempt', mode: 'production', pointOfSale: 4 }
  expect(posted()).toMatchObject([{ ...company, confirmed: true }])
})

test('without the permission to connect, a user cannot save or register, and no state is fetched', async () => {
  const { requests } = await open({}, { canConnect: false })
  await expectVisibleText(/Pedile a un administrador/)
  await expect.element(findButton('Guardar empresa')).toBeDisabled()
  expect(findButton(/CAEA|Registrar/).elements()).toEqual([])
  expect(page.getByText('Sin conectar').elements()).toEqual([])
  expect(requests.filter(({ path }) => /connection|platform/.test(path))).toEqual([])
})
