import { expect, test } from 'vitest'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { SETUP, sampleInvoiceRow, sampleInvoiceTotals } from '../samples.fixture.ts'
import {
  chooseOption,
  clickInDialog,
  expectVisibleText,
  findButton,
  findLabeledField,
  type Responses,
  renderInvoicingScreen,
} from '../screen.fixture.tsx'
import { ScheduledInvoices } from './ScheduledInvoices.tsx'

function Tab({ setup }: { setup: InvoicingSetup }) {
  const runner = useInvoicingAction()
  return (
    <>
      <ScheduledInvoices setup={setup} {...runner} />
      <p>{runner.error}</p>
    </>
  )
}

const INVOICES = [
  sampleInvoiceRow('Ana'),
  sampleInvoiceRow('Beto', { state: 'cancelled' }),
  sampleInvoiceRow('Ciro', { type: 3 }),
]
const open = (responses: Responses, setup = SETUP) =>
  renderInvoicingScreen(<Tab setup={setup} />, {
    'GET /invoices': { items: INVOICES.map((row) => row.invoice) },
    'GET /invoices/Ana': () => INVOICES[0]?.invoice,
    ...responses,
  })

test('creating an automatic schedule needs confirmation, and a list that fails to load is not shown as empty', async () => {
  let list: object = errorResponse(500, 'Sin lista.')()
  const { posted, requests } = await open({ 'GET /schedules': () => list, 'POST /schedules': {} })
  await expectVisibleText('Sin lista.')
  list = []
  await findLabeledField('Nombre').fill('Resmas')
  await expect.element(findButton(/^Ana/)).toBeVisible()
  expect(findButton(/^Beto|^Ciro/).elements()).toEqual([])
  await findLabeledField('Buscar factura de base').fill('an')
  await expect.poll(() => requests.at(-1)?.query.get('q')).toBe('an')
  await findButton(/^Ana/).click()
  await chooseOption('Frecuencia', 'Anual')
  await findLabeledField('Próxima fecha').fill('01/07/2027')
  await findLabeledField('Emitir automáticamente en ARCA').click()
  for (const buttonName of ['Cancelar', 'Autorizar programación']) {
    await findButton('Guardar programación').click()
    await clickInDialog(buttonName)
  }
  await expect.element(findLabeledField('Nombre')).toHaveValue('')
  const terms = { frequency: 'yearly', nextDate: '2027-07-01', autoEmit: true, confirmed: true }
  expect(posted()).toEqual([{ name: 'Resmas', invoiceId: 'Ana', ...terms }])
})

test('after a lost response, a schedule that is not in the list can be saved again only with confirmation', async () => {
  const old = { id: 'old', name: 'Resmas', active: true }
  let stored = [old]
  const storedAfterEachAttempt = [[old], [old, { ...old, id: 'new' }]]
  const { posted } = await open({
    'GET /schedules': () => stored,
    'POST /schedules'() {
      stored = storedAfterEachAttempt.shift() ?? []
      return errorResponse(500)()
    },
    'PATCH /schedules/old': ({ body }) => Object.assign(old, body),
  })
  await expect.element(findButton('Pausar')).toBeVisible()
  await findLabeledField('Nombre').fill('Resmas')
  await findButton(/^Ana/).click()
  await findButton('Guardar programación').click()
  await expectVisibleText(/Aun así, puede/)
  await expect.element(findLabeledField('Nombre')).toHaveValue('Resmas')
  // Only the outcome for the new schedule is unknown, so the others can still be changed.
  await findButton('Pausar').click()
  await expect.element(findButton('Activar')).toBeVisible()
  await findButton('Guardar programación').click()
  await clickInDialog('Ya me fijé, seguir')
  await expect.element(findLabeledField('Nombre')).toHaveValue('')
  expect(posted()).toHaveLength(3)
})

test('if a schedule appears in the list after its response was lost, it is not created a second time', async () => {
  let stored: object[] = []
  const { posted } = await open({
    'GET /schedules': () => stored,
    'POST /schedules': errorResponse(500),
  })
  await findLabeledField('Nombre').fill('Resmas')
  await findButton(/^Ana/).click()
  await findButton('Guardar programación').click()
  await expectVisibleText(/Aun así, puede/)
  stored = [{ id: 'new', name: 'Resmas', active: true }]
  await findButton('Guardar programación').click()
  await clickInDialog('Ya me fijé, seguir')
  await expectVisibleText(/^No registramos nada/)
  await expect.element(findButton('Pausar')).toBeVisible()
  expect(posted()).toHaveLength(1)
})

test('if the base invoice has changed since it was chosen, its new total is shown before the schedule can be saved', async () => {
  const base = sampleInvoiceRow('Ana', { version: 1 }).invoice
  let stored = base
  const { posted } = await open({ 'GET /schedules': [], 'GET /invoices/Ana': () => stored, 'POST /schedules': {} })
  await findLabeledField('Nombre').fill('Resmas')
  await findButton(/^Ana/).click()
  await expectVisibleText(/^Total por período/)
  stored = { ...base, version: 2, totals: sampleInvoiceTotals(987_600) }
  await findButton('Guardar programación').click()
  await expectVisibleText(/^Total por período: \$\s9\.876,00/)
  expect(posted()).toEqual([])
  await findButton('Guardar programación').click()
  await expect.poll(posted).toHaveLength(1)
})

test('without the permission to issue, an automatic schedule can be paused but not started', async () => {
  const schedules = [
    { id: 'a', active: true, autoEmit: true },
    { id: 'b', active: false, autoEmit: true },
    { id: 'c', active: false, autoEmit: false },
  ]
  const { posted } = await open({ 'GET /schedules': schedules, 'PATCH /schedules/a': {} }, { ...SETUP, canEmit: false })
  await findButton('Pausar').click()
  await expect.poll(posted).toEqual([{ active: false }])
  await expect.element(findButton('Pausar')).toBeEnabled()
  expect(findButton('Activar').elements()).toMatchObject([{ disabled: true }, { disabled: false }])
})

test('starting an automatic schedule whose next date has already passed needs confirmation', async () => {
  const schedule = { id: 'a', nextDate: '2026-01-01', active: false, autoEmit: true }
  const { posted } = await open({ 'GET /schedules': [schedule], 'PATCH /schedules/a': {} })
  for (const buttonName of ['Cancelar', 'Activar']) {
    await findButton('Activar').click()
    await expectVisibleText(/el 01\/01\/2026, ya pasó/)
    await clickInDialog(buttonName)
  }
  await expect.poll(posted).toEqual([{ active: true }])
})

test('the confirmation of a new automatic schedule names its first date', async () => {
  await open({ 'GET /schedules': [] })
  await findLabeledField('Nombre').fill('Resmas')
  await findButton(/^Ana/).click()
  await findLabeledField('Próxima fecha').fill('05/01/2026')
  await findLabeledField('Emitir automáticamente en ARCA').click()
  await findButton('Guardar programación').click()
  await expectVisibleText(/Podés pausar la programación cuando quieras\.\sPrimera fecha: 05\/01\/2026\.$/)
})
